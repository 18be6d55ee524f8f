/*
 * Responds to warnings of low memory. Each one is counted and reported, but reductions are at
 * least ten seconds apart: they lower the texture streaming limits, unload unused assets and then
 * give back spare memory.
 */
#include "game/app/settings/low_memory_observer.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/spare_memory.hpp"
#include "engine/render/render_port.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"

// From 120 with a least value of 50 it gives 85, then 67.5, and so on towards 50.
static float HalfwayDownTo(float least, float value) { return std::max(least, (value + least) / 2); }

// The wait starts at construction, so a warning in the first ten seconds is only reported.
LowMemoryObserver::LowMemoryObserver(const Entity* whole) : Entity(whole), _lastLowMemoryAt(Time::Now(Clock::Real)) {
  Application::LowMemory.Add(this, &LowMemoryObserver::LowMemoryDetected);
  Application::MemoryLevelChanged.Add(this, &LowMemoryObserver::MemoryUsageChanged);
}

Task<> LowMemoryObserver::LowMemoryDetected() {
  constexpr double SecondsBetweenReductions = 10;
  FirebaseAnalyticsProvider::LowMemory(++_lowMemoryDetectedCount);
  if (Time::Now(Clock::Real) < _lastLowMemoryAt + SecondsBetweenReductions) co_return;
  // Set before the wait below, so that a warning during the unloading does not start a second
  // reduction at once.
  _lastLowMemoryAt = Time::Now(Clock::Real);

  RenderQuality quality = Render::Quality();
  quality.TextureBudget = HalfwayDownTo(MinimumTextureStreamingBudget, quality.TextureBudget);
  quality.StreamedPerFrame =
      float(RoundToInt(HalfwayDownTo(MinimumTextureStreamingRenderersPerFrame, quality.StreamedPerFrame)));
  Render::SetQuality(quality);
  co_await Assets::UnloadUnused();
  SpareMemory::GiveBack();
}

void LowMemoryObserver::MemoryUsageChanged(MemoryLevel level) {
  if (level != MemoryLevel::Low && level != MemoryLevel::Medium) return;
  RenderQuality quality = Render::Quality();
  quality.TextureBudget = DefaultTextureStreamingBudget;
  quality.StreamedPerFrame = DefaultTextureStreamingRenderersPerFrame;
  Render::SetQuality(quality);
}
