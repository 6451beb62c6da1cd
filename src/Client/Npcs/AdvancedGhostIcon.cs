using Pavuro.Client.GameModes;

namespace Pavuro.Client.Npcs;

/// <summary>Stands for an oculus while the world is built.</summary>
public sealed class AdvancedGhostIcon : Component
{
    /// <summary>The copy of its body hangs here.</summary>
    public Transform GhostBody { get; set; } = null!;

    public List<OculusTeamSceneObject> TeamIrisObjects { get; set; } = [];

    public LineRangeIndicator LineRangeIndicator { get; set; } = null!;
}
