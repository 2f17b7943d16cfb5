/*
 * Keeps the ports and hosts used for connecting, and the entry type of the list that MetaServers
 * builds. Ports are fixed in the source, while the two meta hosts are read from BuildValues and so
 * can differ from build to build.
 */
#pragma once

#include "config/app_settings/build_values.h"

#include <cstdint>
#include <string>
#include <vector>

namespace App
{

// Ports and hosts that every build knows.
struct Servers
{
    static constexpr std::int32_t DEFAULT_PORT = 5555;
    static constexpr std::int32_t DEFAULT_TUTORIAL_PORT = 5556;

    // Development and production share port 3000, so the host is what tells them apart.
    static constexpr std::int32_t DEV_META_PORT = 3000;
    static constexpr std::int32_t PROD_META_PORT = 3000;
    static constexpr std::int32_t LOCAL_META_PORT = 4000;
    static constexpr std::int32_t DEBUG_META_PORT = 6000;
    static constexpr std::int32_t TEST_META_PORT = 10000;
    static constexpr std::int32_t TEST_META2_PORT = 11000;
    static constexpr std::int32_t TEST_META3_PORT = 12000;
    static constexpr std::int32_t TEST_META4_PORT = 13000;
    static constexpr std::int32_t TEST_META5_PORT = 15000;
    static constexpr std::uint32_t DEFAULT_STATS_PORT = 9050;

    // The IPv4 wildcard: a server binds to it to listen on all its interfaces. To reach one on the
    // same machine, use LOCAL.
    static constexpr const char* LOCAL_ZERO = "0.0.0.0";
    static constexpr const char* LOCAL = "127.0.0.1";
    static constexpr const char* LOCAL_IP_EX = LOCAL;

    // A function, since the pointer gets its value in build_values.cpp and can't be a constexpr
    // here.
    static const char* DEV_IP_EX() { return Settings::BuildValues::DeveloperMetaServer; }
    static const char* GetMetaIpByRelease() { return Settings::BuildValues::MetaServer; }

    struct MetaServer
    {
        std::string Label;
        std::string Host;
        std::int32_t Port;
    };

    // what the developers' connection window offers
    static std::vector<MetaServer> MetaServers();
};

}
