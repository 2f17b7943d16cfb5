#pragma once

#include "engine/assets/asset_store.h"
#include "engine/assets/value_reader.h"
#include "engine/assets/value_writer.h"

// How the asset store finds objects by the texts in files, and the texts of objects:
//
//   "Preloaded/UI/Row"            the main object of a file; of a template its root node, or the root's
//                                 first component of the member's class
//   "Preloaded/UI/Atlas:sword"    a nested asset, or a component by its class
//   ":sword"                      the same in this file
//   "@List/Row", "@List/Row:Label" a node of this file, or its
//                                 component; "Row[1]" and ":Label[1]" are the second ones of equal name
//   "#Nodes/aim/Start"            an object inside the one that holds the reference

namespace Lib::Engine
{

struct AssetStore::Entry
{
    LoadedFile Loaded;

    // until the members are read
    std::unique_ptr<JsonValue> Json;
    JsonValue::Object Nested; // one for each of Loaded.Nested
};

class AssetStore::References : public IReferenceReader
{
public:
    References(AssetStore& store, Entry& entry, const WholeObject& holder, Object* scope)
        : _store(store),
          _entry(entry),
          _holder(holder),
          _scope(scope)
    {}

    void Read(void* slot, const TypeInfo& type, const std::string& text, const FilePlace& place) override;

    // Those to objects inside the holder, which must have all its members first.
    void ReadInner();

private:
    struct Inner
    {
        void* Slot;
        const TypeInfo* Type;
        std::string Text;
        ContentFault Fault; // to report if it names nothing
    };

    AssetStore& _store;
    Entry& _entry;
    WholeObject _holder;
    Object* _scope;
    std::vector<Inner> _inner;
};

class AssetStore::TreeContext : public ITreeContext
{
public:
    TreeContext(AssetStore& store, Entry& entry) : _store(store), _entry(entry) {}

    const JsonValue* FindTemplate(std::string_view address) override;
    std::string ExplainAddress(std::string_view address) override;
    void ReadMembers(Object& object, const JsonValue& json, const FilePlace& place, Object* scope) override;
    void ReadMember(Object& object, std::string_view member, const JsonValue& json, const FilePlace& place,
                    Object* scope) override;
    void Report(const FilePlace& place, std::string expected, std::string found) override;

private:
    AssetStore& _store;
    Entry& _entry;
};

class AssetStore::ReferenceTexts : public IReferenceWriter
{
public:
    ReferenceTexts(const AssetStore& store, const Entry& entry, const WholeObject& holder)
        : _store(store),
          _entry(entry),
          _holder(holder)
    {}

    std::string Write(const void* slot, const TypeInfo& type) override;

private:
    const AssetStore& _store;
    const Entry& _entry;
    WholeObject _holder;
};

}
