#pragma once

#include "engine/describe/values.h"
#include "tools/config_import/rows/import_context.h"

namespace App::ConfigImport
{

using Lib::Engine::TypeInfo, Lib::Engine::Value;

// A value where it lies.
struct Place
{
    void* Data = nullptr;
    const TypeInfo* Type = nullptr;
};

// The field with the value of a bag's parameter; no data without such a parameter.
Place FindParameter(const Place& bag, std::string_view name);

// The value must be of the place's type; a config, which is an Asset*, of its class. Else it is an ImportError.
void Assign(const Place& place, const Value& value);

// Follows the context's address, by the type tables alone, and reads or writes the value at its end.
//
// - A reference leads into the config that it names by default.
// - With an A/B tag it reads from variants where there are some, and writes only into a variant, which it makes.
class AssignmentPathway
{
public:
    explicit AssignmentPathway(const ImportContext& context);

    const AddressPart& Endpoint() const { return _parts.back(); }

    // no data for a parameter that the bag lacks
    Place Export();

    void Import(const Value& value);

private:
    // up to the container of the endpoint
    void Trace(Asset& from, std::size_t firstPart);
    void Enter(Place place, std::size_t nextPart);
    void EnterAsset(Asset& asset, std::size_t nextPart);

    Place Step(const AddressPart& part, bool isImport) const;
    Place FindElement(const AddressPart& part, bool isImport) const;
    std::int32_t GetRawIndex(const AddressPart& part) const;

    const ImportContext& _context;
    const std::vector<AddressPart> _parts;
    Place _container;

    // the last asset on the way, and the last config with a file of its own
    Asset* _assetRoot = nullptr;
    Asset* _mainImportableConfigRoot = nullptr;
    std::size_t _nextAddressIndexAfterImportableConfig = 0;
};

}
