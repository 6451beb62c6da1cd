using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a lamp.</summary>
public sealed class QBPointLightObject : ObjectTemplate
{
    public Light PointLight { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    /// <summary>What builders choose from for the halo.</summary>
    public Texture[] HaloTextures { get; set; } = [];

    /// <summary>The halo.</summary>
    public MeshRenderer PointLightPlaneMesh { get; set; } = null!;

    public Transform PointLightPlaneTransform { get; set; } = null!;
}
