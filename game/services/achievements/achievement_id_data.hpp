// One achievement. The game uses all assets with the label "achievements".
#pragma once
#include <string>

#include "engine/assets/asset.hpp"

class AchievementIdData : public Asset {
 public:
  const std::string& ApiId() const { return _googlePlayId; }  // the id in the store and in the save
  int StepsToComplete() const { return _stepsToComplete; }
  operator const std::string&() const { return _googlePlayId; }

  void Describe(Fields& f) override {
    f("googlePlayId", _googlePlayId, Fill::Required);
    f("stepsToComplete", _stepsToComplete);
  }

 private:
  std::string _googlePlayId;
  int _stepsToComplete = 1;
};
