#include "tools/config_import/rows/mappers.h"

#include "core/basis/string_extension.h"
#include "engine/describe/type_builder.h"

namespace App::ConfigImport
{

using namespace Lib::Engine;

void AMapper::PerformTransfers(const ImportContext& context) const
{
    const auto file = context.Run.Assets.PathOf(Node().Root());
    for (auto& transfer : Transfers)
        transfer.PerformTransfer(context, file);
}

bool Submapper::Subimport(ImportContext context) const
{
    context.Run.Log("Importing for " + CommonAddress.Render());
    context.Address = context.Address + CommonAddress;
    PerformTransfers(context);
    return false;
}

bool IndexedSubmapper::Subimport(ImportContext context) const
{
    auto* index = context.SourceValues.Use(_indexValueName);
    if (!index)
        return false;

    context.RawIndex = index->ToInt(true);
    context.Run.Log(Format("Importing {0} {1}", _indexValueName, *context.RawIndex));
    context.Address = context.Address + CommonAddress;
    PerformTransfers(context);
    return true;
}

std::string ConfigTypeMapper::GetTypeKeyword(const ClassInfo& type)
{
    return Lib::Basis::Replace(type.Name, "Config", "");
}

void ConfigTypeMapper::Import(ImportContext context) const
{
    if (!TypeOf(context.Target).Is(*TargetConfigType))
        throw ImportError(Format("{0} is not of type {1}", context.Target.Name(), TargetConfigType->FullName));

    std::vector<ASubmapper*> submappers;
    FindMappers(Node(), submappers);

    context.Address = CommonAddress;
    if (std::ranges::none_of(submappers, [&](auto* submapper) { return submapper->Subimport(context); }))
        PerformTransfers(context);
}

void AConfigTypeCreator::CreateConfig(const UniqueNameConfigId& configId) const
{
    throw ImportError("Unadequate ContentId for creating " + configId.Render());
}

void AMapper::Describe(TypeBuilder<AMapper>& type)
{
    type.Define<SceneBehaviour>({FIELD(Transfers, .Json = "_transfers"), FIELD(CommonAddress)});
}

void ASubmapper::Describe(TypeBuilder<ASubmapper>& type) { type.Define<AMapper>({}); }
void Submapper::Describe(TypeBuilder<Submapper>& type) { type.Define<ASubmapper>({}); }
void IndexedSubmapper::Describe(TypeBuilder<IndexedSubmapper>& type)
{
    type.Define<ASubmapper>({FIELD(_indexValueName)});
}

void ConfigTypeMapper::Describe(TypeBuilder<ConfigTypeMapper>& type)
{
    type.Define<AMapper>({FIELD(TargetConfigType, .Json = "_targetConfigType")});
}

}
