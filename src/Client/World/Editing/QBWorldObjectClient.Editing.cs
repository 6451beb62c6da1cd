using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>What builders see and do: selection and preview boxes, the object's extent, its connectors.</summary>
public abstract partial class QBWorldObjectClient
{
    // Boxes stand off the surface by a hair, each by another one.
    protected const float SelectionBoxScale = 1.001f, PreviewBoxScale = 1.005f;
    protected const float FadeInSeconds = 0.2f;
    const float FadeOutSeconds = 0.8f;

    SceneObject? inputConnectorObject, outputConnectorObject, objectConnectorObject;

    /// <summary>Which of its connectors was picked last.</summary>
    public SelectedConnector SelectedConnector { get; set; }

    // Where the connectors hang, within the object.

    public virtual Vector3 InputConnectorOffset => -Vector3.UnitX;

    public virtual Vector3 OutputConnectorOffset => Vector3.UnitX;

    public virtual Vector3 ObjectConnectorOffset => -Vector3.UnitZ;

    public virtual Quaternion ObjectConnectorRotation => Quaternion.Identity;

    /// <summary>From behind there is nothing to see, so it is put down with its front to the builder.</summary>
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

    /// <summary>Whether any of its meshes is shown. Setting it concerns everything that it draws.</summary>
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

    /// <summary>Selects it with a box around, whose colour says who did.</summary>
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

    /// <summary>The builder wants to work inside the object; false when there is no inside.</summary>
    public virtual bool OnEnterObject(IEditorStateMachine editor) => false;

    public virtual bool OnExitObject(IEditorStateMachine editor)
    {
        editor.Event = EditorEvent.ObjectSelected;
        return false;
    }

    /// <summary>Whether an object link from here may lead to that object.</summary>
    public virtual bool ValidateObjectLinkTarget(QBWorldObjectClient wo) => false;

    /// <summary>The box around it in its own space. A kind may answer differently for each purpose.</summary>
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

    /// <summary>The point at which others aim.</summary>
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

    /// <summary>The box in which it stands as selected: where its middle is in the object, and the corners as seen from there.</summary>
    public virtual (Vector3 Middle, Vector3[] Corners) GetSelectionBox() =>
        (Vector3.Zero, GetBoundsCornersLocal(BoundsContext.BoxVisualization));

    protected void AddSelectionBox(Color color)
    {
        AddSelectionBox();
        SceneObject.GetBelow<SelectionBox>()?.Tint(color);
    }

    /// <summary>Also from what can't be seen at the moment, such as the figure of a role that somebody plays.</summary>
    public virtual void RemoveSelectionBox() =>
        SceneObject.OrNone()?.GetBelow<SelectionBox>(includeInactive: true)?.FadeOutDestroy(FadeOutSeconds);

    public virtual void AddPreviewBox() => FindOrCreateBox<PreviewBox>(PreviewBoxScale)
        .Show(TemplatePool.Instance.PreviewBoxMaterial, GetBoundsCornersLocal(BoundsContext.BoxVisualization));

    public virtual void RemovePreviewBox() => SceneObject.OrNone()?.GetBelow<PreviewBox>()?.DestroyBox();

    public SceneObject CreateBox(string name, float scale)
    {
        var box = SceneObject.Create(name, SceneObject);
        box.Transform.LocalScale = new(scale);
        return box;
    }

    public virtual void HideConnectors() => SetConnectorsActive(false);

    public virtual void ShowConnectors() => SetConnectorsActive(true);

    // Between these points the links are drawn.

    public Vector3 GetInputConnectorPos() => (inputConnectorObject.OrNone() ?? SceneObject).Transform.Position;

    public Vector3 GetOutputConnectorPos() => (outputConnectorObject.OrNone() ?? SceneObject).Transform.Position;

    public Vector3 GetObjectConnectorPos() => (objectConnectorObject.OrNone() ?? SceneObject).Transform.Position;

    public Vector3 GetConnectorPos(SelectedConnector connector) => (ConnectorObject(connector).OrNone() ?? SceneObject).Transform.Position;

    /// <summary>Which of its connectors a collider belongs to.</summary>
    public SelectedConnector FindConnector(Collider? collider)
    {
        foreach (var connector in (ReadOnlySpan<SelectedConnector>)[SelectedConnector.Input, SelectedConnector.Output,
            SelectedConnector.Object])
            if (collider.OrNone() is not null && ConnectorObject(connector).OrNone()?.GetBelow<Collider>() == collider)
                return connector;
        return SelectedConnector.None;
    }

    public bool IsPointOverConnector(SelectedConnector connector, Vector2 pixel) => IsPointOver(ConnectorObject(connector), new(pixel, 0));

    public bool IsPointOverInputConnector(Vector3 mousePoint) => IsPointOver(inputConnectorObject, mousePoint);

    public bool IsPointOverOutputConnector(Vector3 mousePoint) => IsPointOver(outputConnectorObject, mousePoint);

    /// <summary>A click on a connector starts a link from there; false when the collider belongs to none.</summary>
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

    /// <summary>Lights up the picked connector, or both ends of logic when none is picked.</summary>
    public virtual void HighlightConnector(bool state)
    {
        var pool = TemplatePool.Instance;
        if (SelectedConnector is SelectedConnector.Output or SelectedConnector.None)
            Paint(outputConnectorObject, state ? pool.LogicCubeConnectorBlueSelectedMaterial : pool.LogicCubeConnectorBlueMaterial);
        if (SelectedConnector is SelectedConnector.Input or SelectedConnector.None)
            Paint(inputConnectorObject, state ? pool.LogicCubeConnectorRedSelectedMaterial : pool.LogicCubeConnectorRedMaterial);

        static void Paint(SceneObject? connector, Material material)
        {
            if (connector.OrNone()?.GetBelow<Renderer>() is { } renderer)
                renderer.SharedMaterial = material;
        }
    }

    /// <summary>Their offsets have changed.</summary>
    protected void PlaceConnectors()
    {
        inputConnectorObject.OrNone()?.Transform.LocalPosition = InputConnectorOffset;
        outputConnectorObject.OrNone()?.Transform.LocalPosition = OutputConnectorOffset;
        objectConnectorObject.OrNone()?.Transform.LocalPosition = ObjectConnectorOffset;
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
        inputConnectorObject.OrNone()?.ActiveSelf = active;
        outputConnectorObject.OrNone()?.ActiveSelf = active;
        objectConnectorObject.OrNone()?.ActiveSelf = active;
    }

    protected T FindOrCreateBox<T>(float scale) where T : Component, new() =>
        SceneObject.GetBelow<T>(includeInactive: true) ?? CreateBox(typeof(T).Name, scale).Add<T>();

    static bool IsPointOver(SceneObject? connector, Vector3 mousePoint) =>
        connector.OrNone() is { IsActive: true } shown && shown.GetBelow<Collider>() is { } collider && Camera.Main is { } camera
        && Colliders.RayCast(collider, camera.ScreenToRay(new(mousePoint.X, mousePoint.Y)), float.MaxValue, out _);
}

/// <summary>What an object's extent is asked for.</summary>
public enum BoundsContext
{
    /// <summary>Placing it in the world.</summary>
    Insert = 0,

    /// <summary>Drawing a box around it.</summary>
    BoxVisualization = 1,

    /// <summary>Showing it in a picture.</summary>
    Preview = 2,
    Default = 3,
}

/// <summary>The connectors through which a world object is linked.</summary>
public enum SelectedConnector
{
    None = 0,

    /// <summary>Receives a signal.</summary>
    Input = 1,

    /// <summary>Gives a signal.</summary>
    Output = 2,

    /// <summary>Points at the objects that it acts on.</summary>
    Object = 3,
}

public sealed class SelectedEventArgs(bool selected) : EventArgs
{
    public bool Selected { get; } = selected;
}
