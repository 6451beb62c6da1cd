/*
 * Switches linked cube models on and off by an input signal, and draws a faint color over them.
 * QBObjectEnabler works out one shown flag when the input, the links or the play state change or
 * on a reset, and hands it to the links and their models. The ObjectEnabler component runs by
 * itself each frame: through the reference that the QBObjectEnabler constructor sets, it reads the
 * input and the links and draws each model's meshes once more.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Shows the linked cube models only while it receives a signal. Builders always see them.</summary>
[Kind(WorldObjectType.ModelToggle)]
public sealed class QBObjectEnabler : QBLogicObject
{
    const float CullingRadius = 2;

    readonly QBObjectEnablerObject parts;
    /// <summary>
    /// Until isInitialized is set, ShowObjects leaves the links alone. SetPlayed still records
    /// isPlayed in that time, so the first real pass uses the right value.
    /// </summary>
    bool isPlayed, isInitialized;

    public QBObjectEnabler(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        parts = (QBObjectEnablerObject)Component!;
        parts.ObjectEnabler.WoObjectEnabler = this;
    }

    protected override bool HasVisualsInPlaymode => false;

    public override bool ValidateObjectLinkTarget(QBWorldObjectClient wo) => wo is QBCubeModelInstance;

    public override void Initialize()
    {
        base.Initialize();
        isInitialized = true;
        ShowObjects();
        SetupCulling(parts.VisualObject, CullingRadius);
    }

    public override void OnInputStateChanged() => ShowObjects();

    public override void Reset() => ShowObjects();

    public override void OnObjectLinkChanged() => ShowObjects();

    protected override void SetPlayed(bool isPlayed)
    {
        this.isPlayed = isPlayed;
        ShowObjects();
    }

    void ShowObjects()
    {
        if (!isInitialized)
            return;
        // Out of play this is true whatever the input is. In play it equals the input, so no
        // signal hides the models.
        bool shown = InputState || !isPlayed;
        foreach (var link in ObjectLinkRefs)
        {
            // The link gets the state even if its target is missing or isn't a QBCubeModelBase;
            // only the call on the target is skipped then.
            link.IsSet = shown;
            (QBGameControllerBase.WOCM.GetWorldObjectClient(link.ObjectWOID) as QBCubeModelBase)?.ObjectLinkChanged(shown);
        }
    }
}

/// <summary>
/// Draws a faint color over the linked models, if the builder has chosen that. Hidden models are still visible as an outline.
/// </summary>
public sealed class ObjectEnabler : Component
{
    const float AlphaWhenShown = 0.05f, AlphaWhenHidden = 0.15f;

    Material objectMaterial = null!;
    float currentAlpha;

    public QBObjectEnabler? WoObjectEnabler { get; set; }

    /// <summary>
    /// LateUpdate changes the color of this material, so it needs its own copy: the pooled one
    /// would change for its other users too. OnDestroy destroys the copy.
    /// </summary>
    protected override void Start() => objectMaterial = TemplatePool.Instance.ObjectHiddenMaterial.Copy();

    protected override void OnDestroy() => objectMaterial.OrNull()?.Destroy();

    protected override void LateUpdate()
    {
        if (WoObjectEnabler is not { InputSignalReceiver: not null } enabler || !enabler.GetSetting<bool>("showOutline"))
            return;
        // Closes the share Time.Delta of the remaining gap, so the fade slows down near its
        // target: from 0 toward 0.15, a frame of 0.02 seconds gives 0.003. The clamp keeps a frame
        // of over a second from overshooting.
        currentAlpha = Numbers.Lerp(currentAlpha, enabler.InputState ? AlphaWhenShown : AlphaWhenHidden, Math.Clamp(Time.Delta, 0, 1));
        objectMaterial.Color = objectMaterial.Color.WithAlpha(currentAlpha);
        foreach (var link in enabler.ObjectLinkRefs)
        {
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(link.ObjectWOID) is not QBCubeModelInstance model)
                continue;
            // Movers are visible as a copy.
            if (model.Group is QBMovable mover)
                foreach (var mesh in mover.MeshesInView)
                    Draw(mesh);
            else if (model.IsVisibleSet)
                foreach (var (_, instance) in model.ChunkInstances)
                    Draw(instance.Filter);
        }
    }

    void Draw(MeshFilter filter)
    {
        // A filter without a mesh is skipped.
        if (filter.Mesh.OrNull() is { } mesh)
            Graphics.DrawMesh(mesh, filter.Transform.LocalToWorld, objectMaterial);
    }
}

public sealed class QBObjectEnablerObject : ObjectTemplate
{
    /// <summary>Must not be on the object that culling deactivates, because the linked models may still be in view.</summary>
    public required ObjectEnabler ObjectEnabler { get; set; }

    public required SceneObject VisualObject { get; set; }
}
