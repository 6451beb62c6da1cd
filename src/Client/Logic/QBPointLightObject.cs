namespace Pavuro.Client.Logic;

/// <summary>The parts of a lamp.</summary>
public sealed class QBPointLightObject : ObjectTemplate
{
    public Light PointLight { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    /// <summary>Brings the picture of the halo.</summary>
    public StreamedTextureToMeshRenderer StreamedTexture { get; set; } = null!;

    /// <summary>The halo.</summary>
    public MeshRenderer PointLightPlaneMesh { get; set; } = null!;

    public Transform PointLightPlaneTransform { get; set; } = null!;
}
