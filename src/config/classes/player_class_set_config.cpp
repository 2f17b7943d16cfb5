/*
 * Finds player classes by id through a map that the first lookup with a non-empty id builds from
 * Classes. The map holds A/B references and not plain pointers, so Config() is asked again on each
 * lookup.
 */
#include "config/classes/player_class_set_config.h"

#include "config/ab/ab_config.h"
#include "config/classes/player_class_config.h"
#include "engine/describe/type_builder.h"

#include <utility>

namespace Mechanic::Battle::Impl::Shared::Configs
{

PlayerClassConfig* PlayerClassSetConfig::GetPlayerClassByMetaUid(std::string_view metaUid) const
{
    if (metaUid.empty())
        return nullptr;
    if (!_classByMetaUid)
    {
        // Filled as a local and moved in when complete: if Add throws on a duplicate id, the
        // member stays unset and the next lookup tries again.
        Lib::Engine::Map<std::string, AB<PlayerClassConfig>> classes;
        // Entries without a config or an id are left out. Several empty ids would otherwise
        // collide as duplicates.
        for (auto& reference : Classes)
            if (auto* config = reference.Config(); config && !config->MetaUid.empty())
                classes.Add(config->MetaUid, reference);
        _classByMetaUid = std::move(classes);
    }
    auto* found = _classByMetaUid->Find(metaUid);
    return found ? found->Config() : nullptr;
}

PlayerClassConfig* PlayerClassSetConfig::GetPlayerClassByMetaUidOrDefault(std::string_view metaUid) const
{
    auto* found = GetPlayerClassByMetaUid(metaUid);
    // Serves an empty id and an unknown one alike. The result is still null if DefaultClass has no
    // config.
    return found ? found : DefaultClass.Config();
}

void PlayerClassSetConfig::Describe(Lib::Engine::TypeBuilder<PlayerClassSetConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(DefaultClass, .Json = "_defaultClass"),
        FIELD(Classes, .Json = "_classes"),
    });
}

}
