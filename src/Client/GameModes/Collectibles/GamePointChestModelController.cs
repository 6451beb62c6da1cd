using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Shows a chest of game points closed, opening and open.</summary>
public sealed class GamePointChestModelController : Component
{
    public SceneObject ClosedMesh { get; set; } = null!;

    public SceneObject OpenMesh { get; set; } = null!;

    public AnimationPlayer OpeningAnimation { get; set; } = null!;

    /// <summary>Fades while the chest opens.</summary>
    public MeshRenderer OpeningRenderer { get; set; } = null!;

    public GreyOutObjectScript GreyOutScript { get; set; } = null!;

    /// <summary>Seconds after the chest was opened.</summary>
    public float FadeStartTime { get; set; }

    public float FadeEndTime { get; set; }
}
