#pragma once

#include "screens/social/guide/tutorial_ui_target.h"

// What a script waits for. They listen from the start, so they are made before whatever may bring it about.

namespace App::Client::Meta::Views
{

class AWaitForTutorialTarget
{
public:
    AWaitForTutorialTarget(const AWaitForTutorialTarget&) = delete;
    AWaitForTutorialTarget& operator=(const AWaitForTutorialTarget&) = delete;

    bool IsOver() const { return _eventSignaled; }
    const std::string& TargetName() const { return _targetName; }

protected:
    explicit AWaitForTutorialTarget(std::string targetName) : _targetName(std::move(targetName)) {}
    ~AWaitForTutorialTarget() = default;

    void ListenTo(TutorialEventSystem::Event& event);

    bool _eventSignaled = false;

private:
    std::string _targetName;
    Unsubscriber _unsubscriber;
};

// Over at once when there is one.
class WaitForTutorialTargetActivates final : public AWaitForTutorialTarget
{
public:
    explicit WaitForTutorialTargetActivates(std::string targetName);
};

class WaitForTutorialTargetClicked final : public AWaitForTutorialTarget
{
public:
    explicit WaitForTutorialTargetClicked(std::string targetName);
};

class WaitForTutorialTargetReady final : public AWaitForTutorialTarget
{
public:
    explicit WaitForTutorialTargetReady(std::string targetName);
};

}
