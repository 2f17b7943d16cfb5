#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

namespace Lib::Engine
{

// Reads MessagePack values out of bytes that may come from anybody. The caller keeps them alive.
//
// A value of another kind, an unfinished one or a number that does not fit throws FormatError; then the
// whole message is worthless. Counts are checked against the bytes that are left, so the caller may
// allocate for them.
class MessagePackReader
{
public:
    explicit MessagePackReader(std::span<const std::uint8_t> bytes) : _all(bytes), _rest(bytes) {}

    std::size_t Position() const { return _all.size() - _rest.size(); }

    // true, and past it, when nil comes next
    bool TryReadNil();
    bool ReadBool();

    // any form of integer whose value fits
    template <std::integral T>
    T ReadInteger()
    {
        return static_cast<T>(ReadInteger(sizeof(T), std::signed_integral<T>));
    }
    std::uint64_t ReadInteger(std::size_t size, bool isSigned);

    // singles, doubles and integers
    double ReadNumber();

    // valid UTF-8
    std::string_view ReadText();
    std::span<const std::uint8_t> ReadBytes();

    std::size_t ReadArrayHeader();
    std::size_t ReadMapHeader();

    struct Extension
    {
        std::int8_t Type;
        std::span<const std::uint8_t> Content;
    };
    // none, and nothing read, when something else comes next
    std::optional<Extension> TryReadExtension();

    // one value with all that it holds, whatever that is
    void Skip();

private:
    std::uint8_t Peek() const;
    std::span<const std::uint8_t> Take(std::size_t count);
    std::uint64_t TakeNumber(std::size_t size);
    std::span<const std::uint8_t> TakeText();
    [[noreturn]] void Fail(std::string_view expected) const;

    std::span<const std::uint8_t> _all;
    std::span<const std::uint8_t> _rest;
};

}
