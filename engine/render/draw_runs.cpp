#include "engine/render/draw_runs.hpp"

#include "engine/render/material.hpp"

static bool IsOnlyTint(const PropertySet* values) {
  constexpr Name Tint = "_BaseColor";
  return !values || (values->All().size() == 1 && values->All()[0].first == Tint);
}

bool IsMirrored(const DrawItem& item) {
  const auto axis = [&](int i) {
    const Vec4& column = item.ToWorld->Columns[i];
    return Vec3(column.X, column.Y, column.Z);
  };
  return Dot(Cross(axis(0), axis(1)), axis(2)) < 0;
}

bool JoinsShapes(const DrawItem& item, bool forDepth) {
  return item.Still && (forDepth || (!item.Overrides && item.Look->Info().JoinsShapes));
}

bool SharesCall(const DrawItem& last, const DrawItem& next, bool forDepth) {
  const bool joins = JoinsShapes(next, forDepth);
  if (joins != JoinsShapes(last, forDepth)) return false;
  if (joins)
    return forDepth || (last.Look == next.Look && last.ReceivesShadows == next.ReceivesShadows &&
                        IsMirrored(last) == IsMirrored(next));
  if (!next.Shape)
    return !last.Shape && last.Look == next.Look && !last.Overrides && !next.Overrides &&
           last.ReceivesShadows == next.ReceivesShadows;
  return last.Shape == next.Shape && last.FirstIndex == next.FirstIndex &&
         (last.FirstBone == DrawItem::NoBones) == (next.FirstBone == DrawItem::NoBones) &&
         IsMirrored(last) == IsMirrored(next) &&
         (forDepth || (last.Look == next.Look && IsOnlyTint(last.Overrides) && IsOnlyTint(next.Overrides)));
}
