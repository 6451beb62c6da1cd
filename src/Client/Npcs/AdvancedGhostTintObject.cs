using Pavuro.Client.GameModes;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>Shows the iris of a team in the eye of an oculus.</summary>
public sealed class AdvancedGhostTintObject : TintObject
{
    public List<OculusTeamSceneObject> TeamIrisObjects { get; set; } = [];

    public override void Tint(Color color) =>
        Log.Warning("Attempting to tint oculus object, this is not supposed to be called due to changes to oculus teams.");

    public override void TeamTint(QBTeam team) => OculusTeamSceneObject.Show(TeamIrisObjects, team);
}
