#pragma once

#include "engine/scene/scene_node.h"
#include "tools/config_import/rows/transfer.h"

// Mappers say which transfers a row goes through. They are components of the blueprints in Import/Mappers.
namespace App::ConfigImport
{

class AMapper : public Lib::Engine::SceneBehaviour
{
public:
    std::vector<Transfer> Transfers;

    // stands before the addresses of its transfers and its submappers
    TargetValueAddress CommonAddress;

    static void Describe(TypeBuilder<AMapper>& type);

protected:
    void PerformTransfers(const ImportContext& context) const;
};

// A part of the mapper on its node or above.
class ASubmapper : public AMapper
{
public:
    // True when it has taken the row for itself: later submappers and the mapper's own transfers get nothing.
    virtual bool Subimport(ImportContext context) const = 0;

    static void Describe(TypeBuilder<ASubmapper>& type);
};

class Submapper final : public ASubmapper
{
public:
    bool Subimport(ImportContext context) const override;

    static void Describe(TypeBuilder<Submapper>& type);
};

// Takes the rows of sheets that have its column: one for each element of a list.
class IndexedSubmapper final : public ASubmapper
{
public:
    bool Subimport(ImportContext context) const override;

    static void Describe(TypeBuilder<IndexedSubmapper>& type);

private:
    std::string _indexValueName = "level";
};

// Those of a blueprint's node and its active descendants, parents first. Blueprints stand in no scene, which would know
// what is active.
template <class T>
void FindMappers(const Lib::Engine::SceneNode& node, std::vector<T*>& found)
{
    node.FindComponents(found);
    for (auto& child : node.Children())
        if (child->IsActive())
            FindMappers(*child, found);
}

// For all configs of one class and those under it.
class ConfigTypeMapper final : public AMapper
{
public:
    const ClassInfo* TargetConfigType = nullptr;

    // what sheets call a class: its name without "Config"
    static std::string GetTypeKeyword(const ClassInfo& type);

    void Import(ImportContext context) const;

    static void Describe(TypeBuilder<ConfigTypeMapper>& type);
};

// Makes the configs that rows name and that don't exist, of a template. No kind of id can make one yet.
class AConfigTypeCreator : public Lib::Engine::SceneBehaviour
{
public:
    virtual const Asset* GetTemplate() const = 0;

    [[noreturn]] void CreateConfig(const UniqueNameConfigId& configId) const;
};

}
