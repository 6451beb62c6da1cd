using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Selection and preview boxes, bounds and connectors, for builders.</summary>
public abstract partial class QBWorldObjectClient
{
    // Slightly larger than the object, each by a different amount, to avoid z-fighting.
    protected const float SelectionBoxScale = 1.001f, PreviewBoxScale = 1.005f;
    protected const float FadeInSeconds = 0.2f;
    const float FadeOutSeconds = 0.8f;

    SceneObject? inputConnectorObject, outputConnectorObject, objectConnectorObject;

    /// <summary>The connector that was picked last.</summary>
    public SelectedConnector SelectedConnector { get; set; }

    // Positions of the connectors, in object space.

    public virtual Vector3 InputConnectorOffset => -Vector3.UnitX;

    public virtual Vector3 OutputConnectorOffset => Vector3.UnitX;

    public virtual Vector3 ObjectConnectorOffset => -Vector3.UnitZ;

    public virtual Quaternion ObjectConnectorRotation => Quaternion.Identity;

    /// <summary>Whether only the front is visible. Such objects are placed facing the builder.</summary>
    public virtual bool HasOneFace => false;

    public bool Selected
    {
        get => selected;
        set
        {
            if (selected == value)
                return;
            selected = value;
            OnSelectedChanged(value);
        }
    }

    /// <summary>Whether any mesh is visible. Setting it affects all renderers.</summary>
    public virtual bool Visible
    {
        get => SceneObject.GetAllBelow<MeshRenderer>().Exists(renderer => renderer.Enabled);
        set
        {
            var renderers = SceneObject.GetAllBelow<Renderer>();
            if (renderers.Count == 0)
                Log.Warning($"{this} has no renderers.");
            foreach (var renderer in renderers)
                renderer.Enabled = value;
        }
    }

    public virtual void Select() => Selected = true;

    /// <summary>Selects the object and shows a box whose color identifies the player.</summary>
    public virtual void Select(Color color)
    {
        AddSelectionBox(color);
        Selected = true;
    }

    public virtual void DeSelect()
    {
        SelectedConnector = SelectedConnector.None;
        RemoveSelectionBox();
        Selected = false;
    }

    public virtual void OnSelectedChanged(bool selected) => SelectedChanged?.Invoke(this, new(selected));

    /// <summary>Called when the builder wants to edit the inside of the object. Returns false if that isn't possible.</summary>
    public virtual bool OnEnterObject(IEditorStateMachine editor) => false;

    public virtual bool OnExitObject(IEditorStateMachine editor)
    {
        editor.Event = EditorEvent.ObjectSelected;
        return false;
    }

    /// <summary>Whether an object link from this object can lead to the given one.</summary>
    public virtual bool ValidateObjectLinkTarget(QBWorldObjectClient wo) => false;

    /// <summary>The bounds in object space. They may depend on the purpose.</summary>
    public virtual Bounds GetLocalBounds(BoundsContext boundsContext)
    {
        Log.Warning($"GetLocalBounds has not been implemented for {GetType().Name}.");
        return default;
    }

    public Vector3[] GetBoundsCornersLocal(BoundsContext boundsContext) => BoxMeshes.GetCorners(GetLocalBounds(boundsContext));

    public Vector3[] GetBoundsCornersWorld(BoundsContext boundsContext)
    {
        var corners = GetBoundsCornersLocal(boundsContext);
        for (int i = 0; i < corners.Length; i++)
            corners[i] = Transform.ToWorld(corners[i]);
        return corners;
    }

    public float ComputeObjectRadius() => MathF.Sqrt(ComputeObjectSqrRadius());

    public float ComputeObjectSqrRadius() => (GetLocalBounds(BoundsContext.Default).Extents * Scale).LengthSquared();

    /// <summary>The point that others aim at.</summary>
    public virtual Vector3 GetTargetPosition()
    {
        if (SceneObject.GetBelow<Collider>() is { } collider)
            return collider.Bounds.Center;
        Log.Warning($"Did not find collider. Using transform.Position for {this}");
        return Transform.Position;
    }

    public void AddSelectionBox()
    {
        var box = FindOrCreateBox<SelectionBox>(SelectionBoxScale);
        var (middle, corners) = GetSelectionBox();
        box.Transform.LocalPosition = middle;
        box.FadeIn(FadeInSeconds, TemplatePool.Instance.SelectBoxMaterial, corners);
    }

    /// <summary>The selection box: its center in object space, and the corners relative to that center.</summary>
    public virtual (Vector3 Middle, Vector3[] Corners) GetSelectionBox() =>
        (Vector3.Zero, GetBoundsCornersLocal(BoundsContext.BoxVisualization));

    protected void AddSelectionBox(Color color)
    {
        AddSelectionBox();
        SceneObject.GetBelow<SelectionBox>()?.Tint(color);
    }

    /// <summary>
    /// Also removes the boxes of its parts. Works for inactive objects, too, such as the avatar of a class that a player has taken.
    /// </summary>
    public virtual void RemoveSelectionBox()
    {
        foreach (var box in SceneObject.OrNull()?.GetAllBelow<SelectionBox>(includeInactive: true) ?? [])
            box.FadeOutDestroy(FadeOutSeconds);
    }

    public virtual void AddPreviewBox() => FindOrCreateBox<PreviewBox>(PreviewBoxScale)
        .Show(TemplatePool.Instance.PreviewBoxMaterial, GetBoundsCornersLocal(BoundsContext.BoxVisualization));

    public virtual void RemovePreviewBox() => SceneObject.OrNull()?.GetBelow<PreviewBox>()?.DestroyBox();

    public SceneObject CreateBox(string name, float scale)
    {
        var box = SceneObject.Create(name, SceneObject);
        box.Transform.LocalScale = new(scale);
        return box;
    }

    public virtual void HideConnectors() => SetConnectorsActive(false);

    public virtual void ShowConnectors() => SetConnectorsActive(true);

    // Links are drawn between these points.

    public Vector3 GetInputConnectorPos() => (inputConnectorObject.OrNull() ?? SceneObject).Transform.Position;

    public Vector3 GetOutputConnectorPos() => (outputConnectorObject.OrNull() ?? SceneObject).Transform.Position;

    public Vector3 GetObjectConnectorPos() => (objectConnectorObject.OrNull() ?? SceneObject).Transform.Position;

    public Vector3 GetConnectorPos(SelectedConnector connector) => (ConnectorObject(connector).OrNull() ?? SceneObject).Transform.Position;

    /// <summary>The connector that a collider belongs to.</summary>
    public SelectedConnector FindConnector(Collider? collider)
    {
        foreach (var connector in (ReadOnlySpan<SelectedConnector>)[SelectedConnector.Input, SelectedConnector.Output,
            SelectedConnector.Object])
            if (collider.OrNull() is not null && ConnectorObject(connector).OrNull()?.GetBelow<Collider>() == collider)
                return connector;
        return SelectedConnector.None;
    }

    public bool IsPointOverConnector(SelectedConnector connector, Vector2 pixel) => IsPointOver(ConnectorObject(connector), new(pixel, 0));

    public bool IsPointOverInputConnector(Vector3 mousePoint) => IsPointOver(inputConnectorObject, mousePoint);

    public bool IsPointOverOutputConnector(Vector3 mousePoint) => IsPointOver(outputConnectorObject, mousePoint);

    /// <summary>Starts a link if a connector was clicked. Returns false if the collider belongs to none.</summary>
    public virtual bool OnClickHandler(IEditorStateMachine editor, Collider collider)
    {
        var connector = FindConnector(collider);
        if (connector == SelectedConnector.None)
            return false;
        SelectedConnector = connector;
        editor.PushState(connector == SelectedConnector.Object ? EditorEvent.ESAddObjectLink : EditorEvent.ESAddLink);
        return true;
    }

    SceneObject? ConnectorObject(SelectedConnector connector) => connector switch
    {
        SelectedConnector.Input => inputConnectorObject,
        SelectedConnector.Output => outputConnectorObject,
        SelectedConnector.Object => objectConnectorObject,
        _ => null,
    };

    /// <summary>Highlights the picked connector, or both logic connectors if none is picked.</summary>
    public virtual void HighlightConnector(bool state)
    {
        var pool = TemplatePool.Instance;
        if (SelectedConnector is SelectedConnector.Output or SelectedConnector.None)
            Paint(outputConnectorObject, state ? pool.LogicCubeConnectorBlueSelectedMaterial : pool.LogicCubeConnectorBlueMaterial);
        if (SelectedConnector is SelectedConnector.Input or SelectedConnector.None)
            Paint(inputConnectorObject, state ? pool.LogicCubeConnectorRedSelectedMaterial : pool.LogicCubeConnectorRedMaterial);

        static void Paint(SceneObject? connector, Material material)
        {
            if (connector.OrNull()?.GetBelow<Renderer>() is { } renderer)
                renderer.SharedMaterial = material;
        }
    }

    /// <summary>Call this when the connector offsets have changed.</summary>
    protected void PlaceConnectors()
    {
        inputConnectorObject.OrNull()?.Transform.LocalPosition = InputConnectorOffset;
        outputConnectorObject.OrNull()?.Transform.LocalPosition = OutputConnectorOffset;
        objectConnectorObject.OrNull()?.Transform.LocalPosition = ObjectConnectorOffset;
    }

    void CreateConnectors()
    {
        if (HasInputConnector)
            inputConnectorObject = Hang(TemplatePool.Instance.LogicInputConnectorTemplate, InputConnectorOffset, Quaternion.Identity);
        if (HasOutputConnector)
            outputConnectorObject = Hang(TemplatePool.Instance.LogicOutputConnectorTemplate, OutputConnectorOffset, Quaternion.Identity);
        if (HasObjectConnector)
            objectConnectorObject = Hang(TemplatePool.Instance.LogicObjectConnectorTemplate, ObjectConnectorOffset,
                ObjectConnectorRotation);

        SceneObject Hang(SceneObject template, Vector3 position, Quaternion rotation)
        {
            var connector = template.Copy(SceneObject);
            connector.Transform.LocalPosition = position;
            connector.Transform.LocalRotation = rotation;
            return connector;
        }
    }

    void SetConnectorsActive(bool active)
    {
        inputConnectorObject.OrNull()?.ActiveSelf = active;
        outputConnectorObject.OrNull()?.ActiveSelf = active;
        objectConnectorObject.OrNull()?.ActiveSelf = active;
    }

    protected T FindOrCreateBox<T>(float scale) where T : Component, new() =>
        SceneObject.GetBelow<T>(includeInactive: true) ?? CreateBox(typeof(T).Name, scale).Add<T>();

    static bool IsPointOver(SceneObject? connector, Vector3 mousePoint) =>
        connector.OrNull() is { IsActive: true } shown && shown.GetBelow<Collider>() is { } collider && Camera.Main is { } camera
        && Colliders.RayCast(collider, camera.ScreenToRay(new(mousePoint.X, mousePoint.Y)), float.MaxValue, out _);
}

/// <summary>The purpose of an object's bounds.</summary>
public enum BoundsContext
{
    /// <summary>For placing the object in the world.</summary>
    Insert = 0,

    /// <summary>For drawing a box around the object.</summary>
    BoxVisualization = 1,

    /// <summary>For showing the object in a preview image.</summary>
    Preview = 2,
    Default = 3,
}

/// <summary>The connectors of a world object.</summary>
public enum SelectedConnector
{
    None = 0,

    /// <summary>Receives signals.</summary>
    Input = 1,

    /// <summary>Outputs signals.</summary>
    Output = 2,

    /// <summary>Links to the objects that this one affects.</summary>
    Object = 3,
}

public sealed class SelectedEventArgs(bool selected) : EventArgs
{
    public bool Selected { get; } = selected;
}
