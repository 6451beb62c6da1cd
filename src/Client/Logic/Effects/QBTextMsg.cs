using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Text in the world that logic can switch. Without links it is visible.</summary>
[Kind(WorldObjectType.TextMsg)]
public sealed class QBTextMsg : QBLogicObject
{
    /// <summary>Flat text must also be visible and selectable from the side.</summary>
    const float Thickness = 0.2f;

    const float GapToConnector = 0.4f;

    readonly QBTextMsgObject msgObject;

    /// <summary>The left end of the text.</summary>
    float edge;

    public QBTextMsg(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        msgObject = (QBTextMsgObject)Component!;

    public override bool HasOneFace => true;

    /// <summary>Next to the text, so that it stays readable.</summary>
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

    /// <summary>The bounds of the current text.</summary>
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

public sealed class QBTextMsgObject : ObjectTemplate
{
    public required TextMesh TextMesh { get; set; }

    /// <summary>Renders the text.</summary>
    public required MeshRenderer TextMeshRenderer { get; set; }

    public required SceneObject VisualObject { get; set; }
}
