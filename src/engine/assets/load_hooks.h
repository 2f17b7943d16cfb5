#pragma once

#include "engine/assets/asset.h"
#include "engine/describe/type_table.h"
#include "engine/describe/values.h"

#include <memory>
#include <string>
#include <utility>

namespace Lib::Engine
{

// The steps that follow when the members of an object are there; see TypeBuilder. AfterLoad runs for the
// records and inline objects inside it first, and for each class after its bases.
void RunAfterLoad(const WholeObject& object);
void RunOwnAfterLoad(const WholeObject& object); // for readers that call it for each object inside, too
void RunEnabled(const WholeObject& object);
void RunPrepare(const WholeObject& object);

// After an object was copied: its references to objects inside the source name those inside the copy.
void ReferToOwnParts(const WholeObject& copy, const WholeObject& source);

// An asset that no file has; its maker owns it. Its Enabled step has run.
template <class T>
std::unique_ptr<T> MakeAsset(std::string name = {})
{
    auto asset = std::make_unique<T>();
    asset->SetName(std::move(name));
    RunEnabled({asset.get(), &TypeOf<T>()});
    return asset;
}

// Stored members and the name; references name the same objects. The copy's steps have run.
std::unique_ptr<Asset> CopyAsset(const Asset& asset);

template <class T>
std::unique_ptr<T> CopyOf(const T& asset)
{
    return std::unique_ptr<T>(static_cast<T*>(CopyAsset(asset).release()));
}

}
