using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Roles;

/// <summary>Something that a player can be.</summary>
/// <param name="Id">The object that describes the role; for what everybody can be, his avatar.</param>
/// <param name="Figure">Has the role's body in it.</param>
/// <param name="Skills">None where the role has nothing special.</param>
/// <param name="IsUsual">What everybody can be, without a builder's doing.</param>
public sealed record SpawnRole(int Id, SceneObject? Figure, GamePassTier Tier, PavuroSettingsCollectionBase? Skills, bool IsUsual = false)
{
    /// <summary>Whose players can be it; none for everybody.</summary>
    public QBTeam Team { get; init; } = QBTeam.None;

    /// <summary>In whose colours it is shown, if it wears a team's; none for those that it has.</summary>
    public QBTeam Colors { get; init; } = QBTeam.None;

    /// <summary>What all its skills take together.</summary>
    public int Power => SkillPower.Of(Skills);

    /// <summary>What it has, the most important first.</summary>
    public IEnumerable<PavuroSettingWrapperBase> SkillsByWeight =>
        (Skills?.Children.Values ?? []).OrderByDescending(skill => ((IAttributeSetting)skill).AttributeValue);

    static IEnumerable<QBAvatarSpawnRoleCreator> Creators =>
        QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator).OfType<QBAvatarSpawnRoleCreator>();

    /// <summary>What players of a team can be: what everybody is first, then what takes the lowest tiers.</summary>
    public static List<SpawnRole> Of(QBTeam team)
    {
        var roles = Creators.Where(creator => creator.Team == QBTeam.None || creator.Team == team)
            .OrderBy(creator => creator.Tier).Select(Of).ToList();
        var player = QBGameControllerBase.LocalPlayer;
        if (QBGameControllerBase.Game.TeamManager.TeamHasSpawnPoints(team))
            roles.Insert(0,
                new(player.DefaultSpawnRoleId, QBGameControllerBase.WOCM.GetWorldObjectClient(player.DefaultBodyWoId)?.SceneObject,
                    GamePassTier.Tier0, null, IsUsual: true) { Colors = team });
        return roles;
    }

    /// <summary>What a tier brings, by teams, the strongest of each first.</summary>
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
