#pragma once

// Short names for the namespaces that nearly every line of the local meta server speaks of.

namespace Api::Protocol::Message::HttpCalls
{}

namespace Api::Protocol::Message::HttpResponse::Models
{}

namespace Mechanic::Battle::Impl::Shared::Configs
{}

namespace App::LocalMeta
{

namespace Calls = Api::Protocol::Message::HttpCalls;
namespace Configs = Mechanic::Battle::Impl::Shared::Configs;
namespace Models = Api::Protocol::Message::HttpResponse::Models;

}
