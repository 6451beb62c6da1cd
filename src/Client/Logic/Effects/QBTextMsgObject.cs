using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a written message.</summary>
public sealed class QBTextMsgObject : ObjectTemplate
{
    public TextMesh TextMesh { get; set; } = null!;

    /// <summary>Draws the text.</summary>
    public MeshRenderer TextMeshRenderer { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;
}
