using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// The dialogs of <see cref="ObjectSettings.Optional"/> settings. Those with an object's own settings are made from its entry in
/// <see cref="ObjectKinds"/>.
/// </summary>
static class SettingsPages
{
    public static readonly SettingsPage GamePointSettings = new(TM.N_("Crystal Reward"), "gamePointAmount"),
        GamePointMinorRewardSettings = new(TM.N_("Crystal Reward"), "gamePointAmount") { Max = () => 100 },
        RespawnSettings = new(TM.N_("Respawn"), "respawnTime"),
        SparedTeamSettings = new(TM.N_("Whom it doesn't attack"), "team");

    static readonly Dictionary<UseRequirementType, SettingsPage> byRequirement = new()
    {
        [UseRequirementType.Level] =
            new(TM.N_("Level Requirement"), "levelAmount") { Max = () => QBGameControllerBase.LocalPlayer.Level },
        [UseRequirementType.GameCoin] = new(TM.N_("Game Coin Requirement"), "gameCoinAmount"),
        [UseRequirementType.Star] = new(TM.N_("Star Requirement"), "starAmount")
        {
            Max = CountStars, Lack = TM.N_("Place at least two stars first. Collecting all of them wins the round."),
        },
        [UseRequirementType.Team] = new(TM.N_("Team Requirement"), "team"),
        [UseRequirementType.GameRank] = new(TM.N_("Game Tier Requirement"), "RequiredRank"),
    };

    public static SettingsPage Of(UseRequirementType requirement) => byRequirement[requirement];

    /// <summary>The requirement as shown in the object's context menu; null for none.</summary>
    public static string? ValueOf(QBWorldObject wo, UseRequirementType requirement) =>
        wo.Data?.GetValueOrDefault(Of(requirement).Setting) switch
        {
            int team when requirement == UseRequirementType.Team => team == (int)QBTeam.None
                ? null
                : QBGameControllerBase.Game.TeamManager.GetTeamName((QBTeam)team),
            int amount and > 0 => Digits.AmountOf(amount),
            _ => null,
        };

    /// <summary>Excludes one star, because players who have all stars have already won.</summary>
    static float CountStars() =>
        Math.Max(0, QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.CollectibleItem).Count - 1);
}
