#pragma once

#include "config/forward.h"
#include "core/bus/reactive_property.h"

#include <memory>

// Short names for what all meta services speak of.

namespace Api::Protocol::Message::HttpCalls
{}

namespace Api::Protocol::Message::HttpResponse::Models
{}

namespace App::Client::Meta::States
{}

namespace Mechanic::Meta
{

namespace Calls = Api::Protocol::Message::HttpCalls;
namespace Responses = Api::Protocol::Message::HttpResponse;
namespace Models = Responses::Models;
namespace Configs = Battle::Impl::Shared::Configs;
namespace States = App::Client::Meta::States;

// What screens read and follow. It always holds a record; its owner changes that in place or replaces it.
template <class TState>
using StateProperty = Lib::Basis::IReadOnlyReactiveProperty<std::shared_ptr<TState>>;

// The owner's side of it, which begins with an empty record.
template <class TState>
class OwnedState final : public Lib::Basis::ReactiveProperty<std::shared_ptr<TState>>
{
public:
    OwnedState() { this->SetSilentValue(std::make_shared<TState>()); }

    TState& operator*() const { return *this->Value(); }
    TState* operator->() const { return this->Value().get(); }
};

// The root config for the flags of this moment. Those of an account arrive after its services exist: don't keep it.
const Configs::GameConfig& CurrentConfig();

}
