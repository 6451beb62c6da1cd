using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Writing in the world, which logic can switch. Without a link it shows.</summary>
[Kind(WorldObjectType.TextMsg)]
public sealed class QBTextMsg : QBLogicObject
{
    /// <summary>What lies flat has to be seen and picked from the side as well.</summary>
    const float Thickness = 0.2f;

    const float GapToConnector = 0.4f;

    readonly QBTextMsgObject msgObject;

    /// <summary>Where the writing ends.</summary>
    float edge;

    public QBTextMsg(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        msgObject = (QBTextMsgObject)Component!;

    public override bool HasOneFace => true;

    /// <summary>Beside what is written, or nobody could read it.</summary>
    public override Vector3 InputConnectorOffset =>
        base.InputConnectorOffset with { X = MathF.Min(base.InputConnectorOffset.X, edge - GapToConnector) };

    Bounds Written => msgObject.TextMeshRenderer.Bounds.Transform(Transform.WorldToLocal);

    public override void Initialize()
    {
        base.Initialize();
        UpdateText();
        OnInputStateChanged();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        UpdateText();
        if (Selected)
            AddSelectionBox();
    }

    public override void OnInputStateChanged() => msgObject.TextMeshRenderer.Enabled = InputState;

    /// <summary>Around what is written there now.</summary>
    public override Bounds GetLocalBounds(BoundsContext boundsContext)
    {
        var written = Written;
        return new(written.Center, Vector3.Max(written.Size, new(Thickness)));
    }

    void UpdateText()
    {
        msgObject.TextMesh.Value = GetSetting<string>("text");
        msgObject.TextMesh.Transform.LocalScale = new(GetSetting<float>("textSize"));
        edge = Written.Min.X;
        PlaceConnectors();
        SetupCulling(msgObject.VisualObject, msgObject.TextMeshRenderer.Bounds.Extents.Length());
    }
}

/// <summary>The parts of a written message.</summary>
public sealed class QBTextMsgObject : ObjectTemplate
{
    public required TextMesh TextMesh { get; set; }

    /// <summary>Draws the text.</summary>
    public required MeshRenderer TextMeshRenderer { get; set; }

    public required SceneObject VisualObject { get; set; }
}
