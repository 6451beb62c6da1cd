/*
 * Holds the references that building tools and screens use, such as connector templates, cursor
 * and preview materials, range indicators and help areas. The code only stores them: each property
 * is null until it is assigned, and readers go through the pool's Instance. Slots typed as a
 * particular class give direct access to its members, while SceneObject slots leave finding
 * anything more specific to the reader.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.Editor;
using Pavuro.Client.Logic;
using Pavuro.Client.Npcs;
using Pavuro.Client.Social;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

public sealed partial class TemplatePool
{
    // What builders work with, and what belongs to screens.

    /// <summary>One chunk of a cube model.</summary>
    public CubeModelChunkTemplate CubeModelChunkTemplate { get; set; } = null!;

    /// <summary>
    /// Property and type share a name; C# resolves it by context, so static members of the type
    /// stay reachable inside this class.
    /// </summary>
    public MaterialButtonTextureGenerator MaterialButtonTextureGenerator { get; set; } = null!;

    // Connectors, each with a collider and a renderer, and links.

    public SceneObject LogicInputConnectorTemplate { get; set; } = null!;

    public SceneObject LogicOutputConnectorTemplate { get; set; } = null!;

    public SceneObject LogicObjectConnectorTemplate { get; set; } = null!;

    public Material LogicCubeConnectorRedMaterial { get; set; } = null!;

    /// <summary>
    /// Each colour has a normal and a selected material, so a new colour takes two slots.
    /// </summary>
    public Material LogicCubeConnectorRedSelectedMaterial { get; set; } = null!;

    public Material LogicCubeConnectorBlueMaterial { get; set; } = null!;

    public Material LogicCubeConnectorBlueSelectedMaterial { get; set; } = null!;

    public LinkObjectScript LinkObject { get; set; } = null!;

    public ObjectLinkObjectScript ObjectLinkObject { get; set; } = null!;

    // Boxes and cursors.

    public Material SelectBoxMaterial { get; set; } = null!;

    public Material PreviewBoxMaterial { get; set; } = null!;

    public Material InsertPreviewMaterial { get; set; } = null!;

    public Material ModelConstraintsMaterial { get; set; } = null!;

    public Material IndentMaterial { get; set; } = null!;

    public Material CellCursorMaterial { get; set; } = null!;

    /// <summary>
    /// The error look is a material of its own, so showing it does not require altering
    /// CellCursorMaterial.
    /// </summary>
    public Material CellCursorErrorMaterial { get; set; } = null!;

    public Material ModelCubeSpaceMaterial { get; set; } = null!;

    public Material CursorMaterial { get; set; } = null!;

    public Material CursorCornerMaterial { get; set; } = null!;

    public Material CursorNoneMaterial { get; set; } = null!;

    public Material Cursor2dEdgeMaterial { get; set; } = null!;

    public Material Cursor2dCornerMaterial { get; set; } = null!;

    public InsertCursor InsertCursor { get; set; } = null!;

    public SceneObject DrawPlaneObject { get; set; } = null!;

    public Texture CrosshairCursor { get; set; } = null!;

    public Texture AvatarAccessoryMoveIcon { get; set; } = null!;

    // How far things reach.

    public SphereVolumeIndicator RangeVisualizationObject { get; set; } = null!;

    public LineRangeIndicator LineRangeIndicator { get; set; } = null!;

    public AdvancedGhostIcon GhostEditorIconObject { get; set; } = null!;

    // Input and interface.

    public AvatarInputControllerAndroidSettings AvatarInputControllerAndroidSettings { get; set; } = null!;

    public ChatBubble ChatBubble { get; set; } = null!;

    /// <summary>
    /// Rect is a reference type here, as null is assigned to it; corner, edge and face help are
    /// each assigned separately.
    /// </summary>
    public Rect CubeEditCornerHelp { get; set; } = null!;

    public Rect CubeEditEdgeHelp { get; set; } = null!;

    public Rect CubeEditFaceHelp { get; set; } = null!;
}
