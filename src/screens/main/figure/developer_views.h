#pragma once

#include "screens/names.h"

// What the main screen has for developers.
namespace App::Client::Meta::Views
{

// Writes the label of its node once, in a debug build; in any other it switches the node off.
class ADeveloperLabel : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<ADeveloperLabel>& type);

private:
    void OnStarted() override;
    virtual std::string Wording() const = 0;
};

class BuildTagView final : public ADeveloperLabel
{
public:
    static void Describe(TypeBuilder<BuildTagView>& type);

private:
    std::string Wording() const override;
};

class ServerNameView final : public ADeveloperLabel
{
public:
    static void Describe(TypeBuilder<ServerNameView>& type);

private:
    std::string Wording() const override;
};

class StatUriView final : public ADeveloperLabel
{
public:
    static void Describe(TypeBuilder<StatUriView>& type);

private:
    std::string Wording() const override;
};

// Opens the developers' window, for their accounts only: by four fingers, the End key, or five clicks on the podium.
class DebugMenuSpawner final : public SceneBehaviour
{
public:
    static constexpr unsigned HITS_TO_SPAWN = 5;
    static constexpr std::string_view TARGET_NAME = "Podium";

    static void Describe(TypeBuilder<DebugMenuSpawner>& type);

private:
    void OnUpdate() override;

    void CheckMobileTrigger();
    void CheckEditorTrigger();
    bool SpawnConditionsReached() const { return _hitCounter >= HITS_TO_SPAWN; }
    static void ShowDebugMenu();

    unsigned _hitCounter = 0;
};

}
