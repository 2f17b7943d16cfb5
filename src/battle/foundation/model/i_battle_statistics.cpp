/*
 * Ties the values of the two capture enums to the texts that stand for them in descriptions. The
 * texts are separate from the enumerators' names, so renaming one leaves its text alone.
 */
#include "battle/foundation/model/i_battle_statistics.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Server
{

void Describe(Lib::Engine::EnumBuilder<CaptureSubType>& values)
{
    values.Define({VALUE(Captured, "capture"), VALUE(Released, "release"), VALUE(FailedCapture, "fail_capture"),
                   VALUE(Contested, "contest")});
}

void Describe(Lib::Engine::EnumBuilder<CaptureReason>& values)
{
    // "capture" and "contest" are spelt as in CaptureSubType, so a text alone doesn't tell which
    // enum it came from.
    values.Define({VALUE(Captured, "capture"), VALUE(TargetDeath, "target_death"), VALUE(SourceDeath, "source_death"),
                   VALUE(SourceLeftHoldRadius, "source_left"), VALUE(Contested, "contest")});
}

}
