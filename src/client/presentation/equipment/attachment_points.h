#pragma once

#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle::Views::Equipment::Attachment
{

// Marks the bone of a character that is the root bone of one kind of attachment.
class AttachmentPoint : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AttachmentPoint>& type);
};

class BodyAttachmentPoint : public AttachmentPoint
{
public:
    static void Describe(Lib::Engine::TypeBuilder<BodyAttachmentPoint>& type);
};

class HeadAttachmentPoint : public AttachmentPoint
{
public:
    static void Describe(Lib::Engine::TypeBuilder<HeadAttachmentPoint>& type);
};

class LegsAttachmentPoint : public AttachmentPoint
{
public:
    static void Describe(Lib::Engine::TypeBuilder<LegsAttachmentPoint>& type);
};

class CollarAttachmentPoint : public AttachmentPoint
{
public:
    static void Describe(Lib::Engine::TypeBuilder<CollarAttachmentPoint>& type);
};

class WeaponAttachmentPoint : public AttachmentPoint
{
public:
    static void Describe(Lib::Engine::TypeBuilder<WeaponAttachmentPoint>& type);
};

}
