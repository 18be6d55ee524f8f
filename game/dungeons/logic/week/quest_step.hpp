// A dungeon's quest in the quest log, or one of its steps.
#pragma once

enum class QuestStepState { None, Active, Completed, Failed };

class IQuestStep {
 public:
  virtual ~IQuestStep() = default;
  virtual QuestStepState State() const = 0;
  virtual bool Set(QuestStepState state) = 0;  // returns whether the quest log accepted it
};

namespace QuestSteps {
inline bool IsNone(const IQuestStep& step) { return step.State() == QuestStepState::None; }
inline bool IsActive(const IQuestStep& step) { return step.State() == QuestStepState::Active; }
inline bool IsCompleted(const IQuestStep& step) { return step.State() == QuestStepState::Completed; }
}  // namespace QuestSteps
