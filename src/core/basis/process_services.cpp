/*
 * Holds the one record, made when Instance is first called.
 */
#include "core/basis/process_services.h"

namespace Lib::Basis
{

ProcessServices& ProcessServices::Instance()
{
    static ProcessServices services;
    return services;
}

}
