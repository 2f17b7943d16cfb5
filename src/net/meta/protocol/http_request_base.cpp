#include "net/meta/protocol/http_request_base.h"

namespace Lib::Net::Http
{

void Describe(Engine::EnumBuilder<AuthorizationState>& values)
{
    values.Define({VALUE(Unregistered), VALUE(RegistrationInProgress), VALUE(RegistrationCompleted)});
}

void HttpRequestBase::Describe(Engine::TypeBuilder<HttpRequestBase>& type) { type.Define({}); }

std::string PathParameter(std::string_view value) { return Engine::PercentEncoded(value); }

}
