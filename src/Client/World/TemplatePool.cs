namespace Pavuro.Client.World;

/// <summary>
/// What the game copies and applies by reference: templates, materials and effects, filled in where the content is declared. So far
/// only the pools; the templates of world objects belong here too and are being added.
/// </summary>
public sealed partial class TemplatePool : Component
{
    public static TemplatePool Instance { get; private set; } = null!;

    public EnumPoolManager EnumPoolManager { get; set; } = null!;

    // Each with a collider and a renderer.

    public SceneObject LogicInputConnectorTemplate { get; set; } = null!;

    public SceneObject LogicOutputConnectorTemplate { get; set; } = null!;

    public SceneObject LogicObjectConnectorTemplate { get; set; } = null!;

    public Material LogicCubeConnectorRedMaterial { get; set; } = null!;

    public Material LogicCubeConnectorRedSelectedMaterial { get; set; } = null!;

    public Material LogicCubeConnectorBlueMaterial { get; set; } = null!;

    public Material LogicCubeConnectorBlueSelectedMaterial { get; set; } = null!;

    public Material SelectBoxMaterial { get; set; } = null!;

    public Material PreviewBoxMaterial { get; set; } = null!;

    /// <summary>With a <see cref="Cubes.CubeModelChunkTemplate"/>.</summary>
    public SceneObject CubeModelChunkTemplate { get; set; } = null!;

    protected override void OnCreate() => Instance = this;
}
