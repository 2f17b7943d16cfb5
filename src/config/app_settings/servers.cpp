/*
 * Builds a fresh list of nine entries on each call: seven ports on the developers' host, the
 * sandbox and a local tunnel.
 */
#include "config/app_settings/servers.h"

namespace App
{

std::vector<Servers::MetaServer> Servers::MetaServers()
{
    const std::string host = DEV_IP_EX();

    std::vector<MetaServer> servers;
    for (auto port : {DEV_META_PORT, DEBUG_META_PORT, TEST_META_PORT, TEST_META2_PORT, TEST_META3_PORT, TEST_META4_PORT,
                      TEST_META5_PORT})
        servers.push_back({"Dev meta " + std::to_string(port), host, port});
    // Leads to the same host and port as the first entry; only the label differs.
    servers.push_back({"Sandbox meta", host, DEV_META_PORT});
    servers.push_back({"Own tunnel", LOCAL, 80});
    return servers;
}

}
