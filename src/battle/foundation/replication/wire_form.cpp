#include "battle/foundation/replication/wire_form.h"

#include "engine/base/format.h"

#include <vector>

namespace Lib::Engine::ECS::Serialization
{

namespace
{

// Writes down what it is to move, and moves nothing.
class FormStream final : public Streams::INetworkStream
{
public:
    std::string Form;

    using INetworkStream::Process;
    void Process(std::uint8_t&) override { Form += " byte"; }
    void Process(bool&) override { Form += " bool"; }
    void Process(float&) override { Form += " float"; }
    void Process(std::int32_t&) override { Form += " int"; }
    void Process(std::uint32_t&) override { Form += " uint"; }
    void Process(std::int16_t&) override { Form += " short"; }
    void Process(std::uint16_t&) override { Form += " ushort"; }
    void Process(std::int64_t&) override { Form += " long"; }
    void Process(std::uint64_t&) override { Form += " ulong"; }
    void ProcessCompact(std::uint32_t&) override { Form += " compact"; }
    void Process(float&, Streams::CastType castType, std::int32_t precision) override
    {
        Form += Format(" {0}:{1}", int(castType), precision);
    }

    std::uint32_t Length() const override { return 0; }
    std::vector<std::uint8_t> ToArrayAndFlush() override { return {}; }
};

}

std::string WireFormOf(std::span<const ReplicatedType> components)
{
    FormStream stream;
    for (auto& component : components)
    {
        stream.Form += "\n" + component.Name;
        // as every component begins
        std::vector<std::uint64_t> zeros(component.Type.Size() / sizeof(std::uint64_t) + 1);
        if (component.Serialize)
            component.Serialize(zeros.data(), stream);
    }
    return stream.Form;
}

}
