/*
 * Replays the meter's effects whenever the local player's XP differs from the value last seen, in
 * either direction.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>The player's <see cref="LevelBadge"/> on the HUD. Hidden for guests.</summary>
public sealed class GameMeterXP : GameMeterBase
{
    /// <summary>
    /// -1 means that no value was seen yet, so the first update only stores the XP.
    /// </summary>
    int shownXP = -1;

    protected override bool IsWanted => Progress is not null && !QBGameControllerBase.IsTouristSession;

    static XPProgressData? Progress => LevelingManager.IsInitialized ? QBGameControllerBase.LocalPlayerOrNull?.XPProgressData : null;

    protected override void UpdateValue()
    {
        int xp = Progress!.XP;
        if (xp == shownXP)
            return;
        if (shownXP >= 0)
            ExecuteEffects();
        shownXP = xp;
    }
}
