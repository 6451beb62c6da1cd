using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a button that is hit from afar.</summary>
public sealed class ShootableButtonObject : ObjectTemplate
{
    public Collider EditCollider { get; set; } = null!;

    public GreyOutObjectScript GreyOutObject { get; set; } = null!;

    public Collider TargetCollider3D { get; set; } = null!;

    public SceneObject VisualRoot { get; set; } = null!;
}
