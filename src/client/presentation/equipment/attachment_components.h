#pragma once

#include "engine/scene/scene_behaviour.h"
#include "engine/scene/transform.h"
#include "engine_support/scene/transform_path.h"

#include <vector>

// The components on the roots of equipment models, which say how they are joined to a character.
namespace App::Client::Battle::Views::Equipment::Attachment
{

class AAttachment : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AAttachment>& type);
};

// It follows the character's skeleton.
class SkinnedMeshAttachment : public AAttachment
{
public:
    static void Describe(Lib::Engine::TypeBuilder<SkinnedMeshAttachment>& type);

private:
    Lib::Engine::TransformPath _rootBonePath;
    std::vector<Lib::Engine::TransformPath> _bonePaths; // from the root bone, in the renderer's order
};

class CollarAttachment : public SkinnedMeshAttachment
{
public:
    static void Describe(Lib::Engine::TypeBuilder<CollarAttachment>& type);
};

class BodyAttachment : public SkinnedMeshAttachment
{
public:
    Lib::Engine::Ref<CollarAttachment> Collar; // a template; some heads hide it

    static void Describe(Lib::Engine::TypeBuilder<BodyAttachment>& type);
};

class HeadAttachment : public SkinnedMeshAttachment
{
public:
    static void Describe(Lib::Engine::TypeBuilder<HeadAttachment>& type);
};

class LegsAttachment : public SkinnedMeshAttachment
{
public:
    static void Describe(Lib::Engine::TypeBuilder<LegsAttachment>& type);
};

class WingsAttachment : public AAttachment
{
public:
    static void Describe(Lib::Engine::TypeBuilder<WingsAttachment>& type);
};

class WeaponAttachment : public AAttachment
{
public:
    bool TwoHandedWeapon = false; // the free hand grips its node "Secondary"
    bool AttachToLeftHand = false;
    Lib::Engine::Ref<Lib::Engine::Transform> SecondaryHandView; // goes into the other hand

    static void Describe(Lib::Engine::TypeBuilder<WeaponAttachment>& type);
};

}
