/*
 * Fills memory described by a TypeInfo from JSON. Read chooses by the kind of the type, and the
 * readers for classes, lists, maps, optionals and owned objects call it again for their parts with
 * a longer place. What doesn't fit is reported as a fault, and reading goes on with the next
 * member or element, so one pass can show many faults. True therefore means that the value was
 * taken as a whole, not that its parts had no faults. Texts of references go to the
 * IReferenceReader, which may fill their slots later.
 */
#include "engine/assets/value_reader.h"

#include "engine/assets/authored_event.h"
#include "engine/assets/number_list.h"
#include "engine/assets/palette.h"
#include "engine/base/format.h"
#include "engine/base/nearest_names.h"
#include "engine/base/text.h"
#include "engine/describe/members.h"
#include "engine/describe/raw_numbers.h"
#include "engine/describe/type_table.h"

#include <cmath>
#include <limits>
#include <set>

namespace Lib::Engine
{

namespace
{

char* Bytes(void* value) { return static_cast<char*>(value); }

std::set<const TypeInfo*>& ListForms()
{
    // Shared by the readers, filled by AllowListForm and asked by ReadClass. It holds addresses,
    // so a record is recognised by its TypeInfo object and not by its name.
    static auto& records = *new std::set<const TypeInfo*>;
    return records;
}

std::string Quoted(std::string_view text) { return JsonValue(text).ShortText(); }

std::string UnknownMember(const ClassInfo& type, std::string_view name)
{
    std::vector<std::string> known;
    // Fields that files don't store are left out, so the hint doesn't suggest a name that would be
    // refused again.
    for (auto& field : type.Order)
        if (field.Row->Stored)
            known.emplace_back(field.Row->FileName());
    return Quoted(name) + NearestHint(name, known);
}

bool FitsSigned(std::int64_t number, const TypeInfo& type)
{
    const int bits = static_cast<int>(type.Size) * 8;
    // For one byte the shift by 8 leaves 0 for 0 to 255 and something else from 256 on. Eight
    // bytes are asked first, because a shift by all 64 bits is undefined; there each number that
    // isn't negative fits.
    if (!type.IsSigned)
        return number >= 0 && (bits == 64 || number >> bits == 0);
    // For one byte the largest number is shifted by 56 to 127, which allows -128 to 127.
    const auto limit = std::numeric_limits<std::int64_t>::max() >> (64 - bits);
    return number >= -limit - 1 && number <= limit;
}

bool StoreNumber(void* value, const TypeInfo& type, const JsonValue& json)
{
    if (auto* integer = json.AsInteger())
    {
        if (!FitsSigned(*integer, type))
            return false;
        // The cast keeps the bits of a negative number: -1 becomes all ones, and its low bytes are
        // -1 in a narrower type too.
        StoreInteger(value, type, static_cast<std::uint64_t>(*integer));
        return true;
    }
    if (auto* large = json.AsLargeInteger())
    {
        // Such a number comes as 64 unsigned bits, so it is taken by unsigned types of eight bytes
        // and refused by the rest.
        if (type.IsSigned || type.Size < 8)
            return false;
        StoreInteger(value, type, *large);
        return true;
    }
    // 3.0 is a whole number too
    constexpr double exact = 9007199254740992; // up to here doubles hold all whole numbers
    // Goes through the integer branch again, so the range is checked there: 300.0 is refused for
    // one byte just as 300 is. Infinity fails the limit, and nan fails the comparison with itself.
    if (auto* fraction = json.AsFraction();
        fraction && *fraction == std::trunc(*fraction) && std::abs(*fraction) <= exact)
        return StoreNumber(value, type, static_cast<std::int64_t>(*fraction));
    return false;
}

bool ReadFraction(const JsonValue& json, double& number)
{
    // JSON has no notation for infinity and nan, so they come as texts. The number stays untouched
    // when the result is false.
    if (auto* integer = json.AsInteger())
        number = static_cast<double>(*integer);
    else if (auto* large = json.AsLargeInteger())
        number = static_cast<double>(*large);
    else if (auto* fraction = json.AsFraction())
        number = *fraction;
    else if (auto* text = json.AsText(); text && (*text == "inf" || *text == "-inf"))
        number = (*text)[0] == '-' ? -HUGE_VAL : HUGE_VAL;
    else if (text && *text == "nan")
        number = std::numeric_limits<double>::quiet_NaN();
    else
        return false;
    return true;
}

bool IsNumber(const TypeInfo& type) { return type.Kind == TypeKind::Integer || type.Kind == TypeKind::Float; }

bool ReadNamedColor(const ValueReader& reader, Color& value, std::string_view text, const FilePlace& place)
{
    // An unknown name is reported here with the nearest ones, so the caller must not report it
    // again.
    const auto color = Palette::Find(text);
    if (color)
        value = *color;
    else
        reader.Report(place, "a colour of the theme", QuotedWithNearest(text, Palette::Names()));
    return color.has_value();
}

}

std::string ExpectedText(const TypeInfo& type)
{
    switch (type.Kind)
    {
    case TypeKind::Bool:
        return "true or false";
    case TypeKind::Integer:
        // The size is in bytes: a signed type of 4 gives "32-bit integer", an unsigned one of 2
        // "unsigned 16-bit integer".
        return Format("{0}{1}-bit integer", type.IsSigned ? "" : "unsigned ", type.Size * 8);
    case TypeKind::Float:
        return type.Size == 4 ? "32-bit number" : "number";
    case TypeKind::String:
        return "text";
    case TypeKind::Value:
        return type.Text->Expected;
    case TypeKind::Enum:
        return "a member of " + type.Enum->Name;
    case TypeKind::Class:
        if (type.Text)
            return type.Text->Expected;
        // A class that one member stands for is described by that member, because ReadClass reads
        // the value straight into it.
        return type.Class->Whole ? ExpectedText(*type.Class->Whole->Row->Type) : "an object " + type.Class->Name;
    case TypeKind::List:
    {
        // A list that can't be resized has a fixed length. It is asked without a list at hand, so
        // Elements of such a type must give the count for a null pointer.
        if (type.List->Resize)
            return "an array";
        std::size_t count = 0;
        type.List->Elements(nullptr, count);
        return Format("an array of {0}", count);
    }
    case TypeKind::Optional:
        return ExpectedText(*type.Element) + " or null";
    case TypeKind::Map:
        return "an object";
    case TypeKind::Wrapper:
        return ExpectedText(*type.Element);
    case TypeKind::Owned:
        return "an object of a class under " + type.Element->Class->Name;
    case TypeKind::Reference:
        return "a reference to " + type.Element->Class->Name;
    case TypeKind::Shared:
        return "an object of or a reference to " + type.Element->Class->Name;
    case TypeKind::Any:
    case TypeKind::Unknown:
        break;
    }
    return "nothing";
}

int FindFileMember(const ClassInfo& type, std::string_view name, std::size_t hint)
{
    const auto count = type.Order.size();
    // Starts at the hint and wraps around: with 5 members and hint 3 the order is 3, 4, 0, 1, 2. A
    // file that keeps the declared order thus finds each member at the first try. The hint may
    // equal the count, after the last member, but not exceed it.
    for (std::size_t i = 0; i < count; ++i)
    {
        const auto index = hint + i < count ? hint + i : hint + i - count;
        if (type.Order[index].Row->Stored && name == type.Order[index].Row->FileName())
            return static_cast<int>(index);
    }
    // Former names, separated by spaces, come after all present ones, so a name now used by one
    // member isn't taken for the old name of another.
    for (std::size_t i = 0; i < count; ++i)
        if (auto* former = type.Order[i].Row->Former)
            for (auto old : Split(former, ' '))
                if (old == name && type.Order[i].Row->Stored)
                    return static_cast<int>(i);
    return -1;
}

void ValueReader::Report(const FilePlace& place, std::string expected, std::string found) const
{
    _faults({std::string(place.File()), place.Path(), std::move(expected), std::move(found)});
}

bool ValueReader::Expect(const TypeInfo& type, const JsonValue& json, const FilePlace& place) const
{
    // The result is false in every case, so a reader can report and fail in one return.
    Report(place, ExpectedText(type), json.ShortText());
    return false;
}

bool ValueReader::Read(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place)
{
    // The simple kinds break on failure and share the report at the end. The compound ones return
    // directly because they report for themselves; a break there would report the same fault
    // twice.
    switch (type.Kind)
    {
    case TypeKind::Bool:
        if (auto* flag = json.AsBool())
        {
            *static_cast<bool*>(value) = *flag;
            return true;
        }
        break;
    case TypeKind::Integer:
    case TypeKind::Float:
        if (ReadNumber(value, type, json))
            return true;
        break;
    case TypeKind::String:
        if (auto* text = json.AsText())
        {
            *static_cast<std::string*>(value) = *text;
            return true;
        }
        break;
    case TypeKind::Value:
        if (auto* text = json.AsText(); text && type.Text->Read(value, *text))
            return true;
        break;
    case TypeKind::Enum:
        if (ReadEnum(value, type, json))
            return true;
        break;
    case TypeKind::Class:
        return ReadClass(value, type, json, place);
    case TypeKind::Optional:
        return ReadOptional(value, type, json, place);
    case TypeKind::List:
        return ReadList(value, type, json, place);
    case TypeKind::Map:
        return ReadMap(value, type, json, place);
    case TypeKind::Wrapper:
    {
        // A wrapper gives access to its one inner value through Elements, and the value is read as
        // if the wrapper weren't there.
        std::size_t count = 0;
        return Read(type.List->Elements(value, count), *type.Element, json, place);
    }
    case TypeKind::Owned:
        return ReadOwned(value, type, json, place);
    case TypeKind::Shared:
        // An object in the file makes a new object for this slot; a text or null is read as a
        // reference.
        return json.AsObject() ? ReadOwned(value, type, json, place) : ReadReference(value, type, json, place);
    case TypeKind::Reference:
        return ReadReference(value, type, json, place);
    case TypeKind::Any:
    case TypeKind::Unknown:
        break;
    }
    return Expect(type, json, place);
}

bool ValueReader::ReadNumber(void* value, const TypeInfo& type, const JsonValue& json)
{
    if (type.Kind == TypeKind::Integer)
        return StoreNumber(value, type, json);
    double number = 0;
    if (!ReadFraction(json, number))
        return false;
    if (type.Size == sizeof(double))
    {
        Store(value, number);
        return true;
    }
    // A finite number too large for a float is refused, since the conversion would be undefined:
    // 1e39 is a fault, while "inf" and "nan" pass.
    if (std::isfinite(number) && std::abs(number) > static_cast<double>(std::numeric_limits<float>::max()))
        return false;
    Store(value, static_cast<float>(number));
    return true;
}

// A number that has no name is kept: whoever uses it reports it.
bool ValueReader::ReadEnum(void* value, const TypeInfo& type, const JsonValue& json)
{
    auto* text = json.AsText();
    if (!text)
        return StoreNumber(value, type, json);
    // The whole text is tried as one name first. If that fails, a type of bits may combine
    // several, as in "A | B".
    if (auto* member = type.Enum->Find(*text))
    {
        StoreInteger(value, type, static_cast<std::uint64_t>(member->Number));
        return true;
    }
    if (!type.Enum->IsBits)
        return false;
    // Collected apart from the value, so an unknown name among them leaves the value as it was.
    std::uint64_t bits = 0;
    for (auto part : Split(*text, '|'))
    {
        auto* member = type.Enum->Find(Trim(part));
        if (!member)
            return false;
        bits |= static_cast<std::uint64_t>(member->Number);
    }
    StoreInteger(value, type, bits);
    return true;
}

bool ValueReader::ReadClass(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place)
{
    // The forms are tried in a fixed order: text, bare number, the member that stands for the
    // whole, list form, then an object with members. A type with its own text form takes a text
    // before its members are considered.
    if (auto* text = json.AsText(); text && type.Text)
        return type.Text->Read(value, *text) || Expect(type, json, place);
    // A bare number goes to the text form as it is written, so 5 is read like "5".
    if ((json.AsInteger() || json.AsFraction()) && type.Text)
        return type.Text->Read(value, json.ShortText()) || Expect(type, json, place);
    // The value belongs to that member alone, so the file needs no braces and no name for it.
    if (auto* whole = type.Class->Whole)
        return Read(Bytes(value) + whole->Offset, *whole->Row->Type, json, place);
    // A value that is no object is accepted only for records announced by AllowListForm.
    if (!json.AsObject())
        return ListForms().contains(&type) ? ReadListForm(value, *type.Class, json, place) : Expect(type, json, place);
    // A call can't be read member by member, because the type of its argument depends on its
    // target.
    if (&type == TypePointer<AuthoredCall>)
        ReadCall(value, json, place);
    else
        ReadMembers(value, *type.Class, json, place);
    return true;
}

void ValueReader::AllowListForm(const TypeInfo& record) { ListForms().insert(&record); }

bool ValueReader::ReadListForm(void* value, const ClassInfo& type, const JsonValue& json, const FilePlace& place)
{
    auto* values = json.AsArray();
    // An array must have one value for each member. In a record of two, [1, 2] gives one to each,
    // while a plain 5 goes to both.
    if (values && values->size() != type.Order.size())
    {
        Report(place, Format("one value or an array of {0}", type.Order.size()), Format("one of {0}", values->size()));
        return false;
    }
    // Stops at the first failure, so a single value that doesn't fit isn't reported once for each
    // member. If an earlier member has already been stored, the record counts as read.
    for (std::size_t i = 0; i < type.Order.size(); ++i)
        if (!Read(Bytes(value) + type.Order[i].Offset, *type.Order[i].Row->Type, values ? (*values)[i] : json, place))
            return i > 0;
    return true;
}

void ValueReader::ReadMembers(void* object, const ClassInfo& type, const JsonValue& json, const FilePlace& place)
{
    auto* members = json.AsObject();
    if (!members)
    {
        Expect(*type.Type, json, place);
        return;
    }
    struct Found
    {
        const JsonMember* Member = nullptr;
        bool IsRepeated = false;
    };
    // Names are matched first and values read afterwards. This way a member that occurs twice is
    // known before either value is stored, and values are read in the order of the class, whatever
    // the order in the file.
    std::vector<Found> found(type.Order.size());
    std::size_t next = 0;
    for (auto& member : *members)
    {
        // The class was chosen by ReadOwned before the members are read, so its name is no member
        // here.
        if (member.Name == "$type")
            continue;
        const int index = FindFileMember(type, member.Name, next);
        if (index < 0)
        {
            Report({place, member.Name}, "a member of " + type.Name, UnknownMember(type, member.Name));
            continue;
        }
        auto& entry = found[static_cast<std::size_t>(index)];
        // Reported at the second occurrence and not again at a third. A present and a former name
        // of the same member meet in one entry, so they count as a repetition too.
        if (entry.Member && !entry.IsRepeated)
        {
            const bool isSameName = entry.Member->Name == member.Name;
            Report({place, member.Name}, "this member once",
                   isSameName ? "it twice" : "also its other name " + Quoted(entry.Member->Name));
        }
        entry.IsRepeated = entry.Member != nullptr;
        entry.Member = &member;
        // The next name in the file is expected right after this one in the class.
        next = static_cast<std::size_t>(index) + 1;
    }
    // A repeated member is left out altogether and keeps the value it had, as neither occurrence
    // has precedence.
    for (std::size_t i = 0; i < found.size(); ++i)
        if (found[i].Member && !found[i].IsRepeated)
            Read(Bytes(object) + type.Order[i].Offset, *type.Order[i].Row->Type, found[i].Member->Value,
                 {place, found[i].Member->Name});
}

void ValueReader::ReadMember(void* object, const ClassInfo& type, std::string_view path, const JsonValue& json,
                             const FilePlace& place)
{
    // "Style.Size" is read as the member "Style" and then "Size" in it, one record for each call.
    // The place stays the same on the way, so a fault names the path as the file has it.
    const auto dot = path.find('.');
    const auto name = path.substr(0, dot);
    const int index = FindFileMember(type, name);
    if (index < 0)
        return Report(place, "a member of " + type.Name, UnknownMember(type, name));
    auto& member = type.Order[static_cast<std::size_t>(index)];
    auto* value = Bytes(object) + member.Offset;
    if (dot == std::string_view::npos)
    {
        Read(value, *member.Row->Type, json, place);
        return;
    }
    // Only a record held by value can be entered, because its members lie at fixed offsets from
    // the object.
    if (member.Row->Type->Kind != TypeKind::Class)
        return Report(place, "a record with members", Quoted(name));
    ReadMember(value, *member.Row->Type->Class, path.substr(dot + 1), json, place);
}

bool ValueReader::ReadOptional(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place)
{
    if (json.IsNull())
    {
        type.List->Resize(value, 0);
        return true;
    }
    // The former count is kept for a failure: an optional that was empty must not end up with a
    // default value in it.
    std::size_t count = 0;
    type.List->Elements(value, count);
    type.List->Resize(value, 1);
    std::size_t one = 0;
    if (Read(type.List->Elements(value, one), *type.Element, json, place))
        return true;
    type.List->Resize(value, count);
    return false;
}

bool ValueReader::ReadList(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place)
{
    if (auto* text = json.AsText())
    {
        // A text can stand for a list in three ways, tried in this order: a colour's name after
        // '$', the type's own text form, and packed numbers. A '$' text for a colour is settled by
        // its name and doesn't fall through to the others.
        if (&type == TypePointer<Color> && text->starts_with('$'))
            return ReadNamedColor(*this, *static_cast<Color*>(value), *text, place);
        if (type.Text && type.Text->Read(value, *text))
            return true;
        if (IsPackedList(*text) && IsNumber(*type.Element) && UnpackList(value, type, *text))
            return true;
        return Expect(type, json, place);
    }
    auto* elements = json.AsArray();
    if (!elements)
        return Expect(type, json, place);
    // A list of fixed length keeps its count, and the comparison below then finds an array that is
    // too short or too long.
    if (type.List->Resize)
        type.List->Resize(value, elements->size());
    std::size_t count = 0;
    auto* at = Bytes(type.List->Elements(value, count));
    if (count != elements->size())
    {
        Report(place, ExpectedText(type), Format("one of {0}", elements->size()));
        return false;
    }
    // An element that fails is reported under its index and the rest are still read. The elements
    // must lie one after the other, as the address moves on by their size.
    for (std::size_t i = 0; i < count; ++i, at += type.Element->Size)
        Read(at, *type.Element, (*elements)[i], {place, i});
    return true;
}

bool ValueReader::ReadMap(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place)
{
    auto* members = json.AsObject();
    if (!members)
        return Expect(type, json, place);

    // All keys first: values would move when more are added, and references to them are noted.
    type.Map->Clear(value);
    // Holds the members whose keys were added, in the order of the file, so each can be paired
    // with its value later.
    std::vector<const JsonMember*> entries;
    for (auto& member : *members)
    {
        Value key(*type.Key);
        if (!ReadKey(key.Data(), *type.Key, member.Name, {place, member.Name}))
            continue;
        // The first of two equal keys stays and its value is read; the later one is only reported.
        if (type.Map->Add(value, key.Data()))
            entries.push_back(&member);
        else
            Report({place, member.Name}, "this key once", "it twice");
    }

    // Visit takes a plain function and a context pointer, so the lambda can't capture and gets
    // what it needs from here.
    struct Fill
    {
        ValueReader& Reader;
        const TypeInfo& Type;
        const FilePlace& Place;
        const JsonMember* const* Next;
    } fill{*this, *type.Element, place, entries.data()};
    // Members and values are paired by position alone, so Visit must go through the map in the
    // order in which the keys were added.
    type.Map->Visit(value, &fill, [](void* context, const void*, void* element) {
        // Bound by reference, so that advancing next moves on in fill itself and the following
        // call gets the following member.
        auto& [reader, elementType, mapPlace, next] = *static_cast<Fill*>(context);
        auto& member = **next++;
        reader.Read(element, elementType, member.Value, {mapPlace, member.Name});
    });
    return true;
}

bool ValueReader::ReadKey(void* key, const TypeInfo& type, const std::string& text, const FilePlace& place)
{
    if (type.Kind == TypeKind::Reference)
    {
        // the key must be known at once, which objects inside this one are not
        if (text.starts_with('#'))
            return Expect(type, text, place);
        // Read is true for a reference once its text is handed over, even if nothing was found, so
        // the slot itself is asked whether it has an object.
        return Read(key, type, text, place) && type.Pointer->Get(key);
    }
    if (type.Kind != TypeKind::Integer)
        return Read(key, type, text, place);
    // Names in JSON are texts, so "12" is parsed first and then checked against the range of the
    // key's type like a number in the file.
    if (auto number = TryParseInt<std::int64_t>(text); number && StoreNumber(key, type, *number))
        return true;
    return Expect(type, text, place);
}

bool ValueReader::ReadOwned(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place)
{
    if (json.IsNull())
    {
        type.Pointer->Set(value, nullptr);
        return true;
    }
    // Without "$type" the class of the slot is made, which needs a class that can be created.
    auto* info = type.Element->Class;
    if (auto* named = json.Find("$type"))
    {
        auto* name = named->AsText();
        info = name ? Types().Find(*name) : nullptr;
        // The named class must exist, be one that can be created and lie under the class of the
        // slot. Otherwise the slot keeps what it had.
        if (!info || !info->New || !info->Is(*type.Element->Class))
        {
            Report({place, "$type"}, "a class under " + type.Element->Class->Name, named->ShortText());
            return false;
        }
    }
    else if (!info->New)
    {
        if (json.AsObject())
            Report(place, "\"$type\" with a class under " + info->Name, "none");
        else
            Expect(type, json, place);
        return false;
    }
    // a receiver of faults may throw
    std::unique_ptr<void, void (*)(void*)> object(Create(*info), info->Delete);
    // with its class named, an object shows its members, even where one of them could stand for it
    if (json.Find("$type"))
        ReadMembers(object.get(), *info, json, place);
    else if (!Read(object.get(), *info->Type, json, place))
        return false;
    // Ownership passes to the slot only now. After a failure above the new object is deleted and
    // the old one stays. The actual class goes along, since the slot may be of a base.
    return Point(value, type, {object.release(), info});
}

bool ValueReader::ReadReference(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place)
{
    auto* text = json.AsText();
    // Null and an empty text both mean that there is no object, and neither is a fault.
    if (json.IsNull() || (text && text->empty()))
    {
        type.Pointer->Set(value, nullptr);
        return true;
    }
    if (!text || !_references)
        return Expect(type, json, place);
    // The result says that the text was taken, not that an object was found. A missing target is
    // reported by the reference reader, and one inside the holder is set later.
    _references->Read(value, type, *text, place);
    return true;
}

// The argument is read as the operation wants it, so the target must be known first.
void ValueReader::ReadCall(void* value, const JsonValue& json, const FilePlace& place)
{
    auto& call = *static_cast<AuthoredCall*>(value);
    // An unknown member is reported but doesn't stop the call from being read.
    for (auto& member : *json.AsObject())
        if (member.Name != "target" && member.Name != "call" && member.Name != "with")
            Report({place, member.Name}, "target, call or with", Quoted(member.Name));

    auto* target = json.Find("target");
    auto* name = json.Find("call");
    if (!target || !name || !name->AsText())
        return Report(place, "target and call", json.ShortText());
    // Read is true even for a reference that found nothing, so the target is tested as well before
    // it is used.
    if (!Read(&call.Target, *TypePointer<Ref<Object>>, *target, {place, "target"}) || !call.Target)
        return;
    // Looked up on the object itself, so operations of its actual class count and not just those
    // of Object.
    auto operation = FindOperation(*call.Target, *name->AsText());
    if (!operation)
        return Report({place, "call"}, "an operation of " + TypeOf(*call.Target).Name, name->ShortText());
    call.Operation = *name->AsText();

    // The argument may be left out even if the operation takes one; With then stays as it was.
    auto* with = json.Find("with");
    if (!with)
        return;
    if (!operation->Argument())
        return Report({place, "with"}, "no argument for " + call.Operation, with->ShortText());
    // Made in the type the operation wants and moved into the call only when read, so a failed
    // argument doesn't replace the old one.
    Value argument(*operation->Argument());
    if (Read(argument.Data(), *operation->Argument(), *with, {place, "with"}))
        call.With = std::move(argument);
}

}
