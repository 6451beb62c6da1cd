using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.RoleScreens;

/// <summary>A class that players can choose.</summary>
/// <param name="Id">The object that defines the class, or the player's own avatar for the default class.</param>
/// <param name="Avatar">Contains the body of the class.</param>
/// <param name="Skills">Null if the class has no special skills.</param>
/// <param name="IsUsual">Whether it is the default class, which isn't defined by a builder.</param>
public sealed record SpawnRole(int Id, SceneObject? Avatar, GamePassTier Tier, PavuroSettingsCollectionBase? Skills, bool IsUsual = false)
{
    /// <summary>The team that can use the class, or QBTeam.None for all teams.</summary>
    public QBTeam Team { get; init; } = QBTeam.None;

    /// <summary>The team whose colors replace those of the body, or QBTeam.None to keep them.</summary>
    public QBTeam Colors { get; init; } = QBTeam.None;

    /// <summary>The total cost of all skills.</summary>
    public int Power => SkillPower.Of(Skills);

    /// <summary>The skills, the most important first.</summary>
    public IEnumerable<PavuroSettingWrapperBase> SkillsByWeight =>
        (Skills?.Children.Values ?? []).OrderByDescending(skill => ((IAttributeSetting)skill).AttributeValue);

    static IEnumerable<QBAvatarSpawnRoleCreator> Creators =>
        QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator).OfType<QBAvatarSpawnRoleCreator>();

    /// <summary>Whether any team has a spawn point, or a class that requires no tier.</summary>
    static bool CanNewPlayersStart => QBGameControllerBase.Game.TeamManager is var teams
        && (teams.GetTeamList().Append(QBTeam.None).Any(teams.TeamHasSpawnPoints)
            || Creators.Any(creator => creator.Tier == GamePassTier.Tier0));

    /// <summary>
    /// The classes that a team can use: the default class first, then by required tier. Teams without their own spawn points have no
    /// default class, unless nobody could play then.
    /// </summary>
    public static List<SpawnRole> Of(QBTeam team)
    {
        var roles = Creators.Where(creator => creator.Team == QBTeam.None || creator.Team == team)
            .OrderBy(creator => creator.Tier).Select(Of).ToList();
        var player = QBGameControllerBase.LocalPlayer;
        if (QBGameControllerBase.Game.TeamManager.TeamHasSpawnPoints(team) || !CanNewPlayersStart)
            roles.Insert(0,
                new(player.DefaultSpawnRoleId, QBGameControllerBase.WOCM.GetWorldObjectClient(player.DefaultBodyWoId)?.SceneObject,
                    GamePassTier.Tier0, null, IsUsual: true) { Colors = team });
        return roles;
    }

    /// <summary>The classes that a tier unlocks, sorted by team and then by strength in descending order.</summary>
    public static IEnumerable<SpawnRole> Of(GamePassTier tier) =>
        Creators.Where(creator => creator.Tier == tier).Select(Of).OrderBy(role => role.Team).ThenByDescending(role => role.Power);

    /// <param name="tiers">One for each tier above the lowest.</param>
    internal void ShowStrength(Text power, List<SceneObject> tiers)
    {
        SpawnRolesSkillDataManager.All.ShowCost(power, Power);
        for (int i = 0; i < tiers.Count; i++)
            tiers[i].SetActive(i + 1 == (int)Tier);
    }

    public static SpawnRole Of(QBAvatarSpawnRoleCreator creator) =>
        new(creator.Id, creator.AvatarPrototype?.SceneObject, creator.Tier,
            creator.AttributeSettingsManagerAvatar.Settings) { Team = creator.Team };
}
