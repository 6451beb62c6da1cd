using Pavuro.Client.GameModes;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>A ghost that follows players and fights: the Oculus.</summary>
[Kind(WorldObjectType.AdvancedGhost)]
public sealed class QBAdvancedGhost(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);

/// <summary>A ghost that haunts its place.</summary>
[Kind(WorldObjectType.Ghost)]
[Kind(BlueprintType.Ghost)]
public sealed class QBGhostInstance(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, worldObjects);

/// <summary>The parts of an oculus.</summary>
public sealed class AdvancedGhostObject : ObjectTemplate
{
    public AdvancedGhostTintObject TintObject { get; set; } = null!;
}

/// <summary>Shows the iris of a team in the eye of an oculus.</summary>
public sealed class AdvancedGhostTintObject : TintObject
{
    public List<OculusTeamSceneObject> TeamIrisObjects { get; set; } = [];

    public override void Tint(Color color) =>
        Log.Warning("Attempting to tint oculus object, this is not supposed to be called due to changes to oculus teams.");

    public override void TeamTint(QBTeam team) => OculusTeamSceneObject.Show(TeamIrisObjects, team);
}

/// <summary>Stands for an oculus while the world is built.</summary>
public sealed class AdvancedGhostIcon : Component
{
    /// <summary>The copy of its body hangs here.</summary>
    public Transform GhostBody { get; set; } = null!;

    public List<OculusTeamSceneObject> TeamIrisObjects { get; set; } = [];

    public LineRangeIndicator LineRangeIndicator { get; set; } = null!;
}
