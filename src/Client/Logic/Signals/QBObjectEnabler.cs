using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Lets the cube models to which it is linked be there only while it gets a signal. Builders always have them before them.</summary>
[Kind(WorldObjectType.ModelToggle)]
public sealed class QBObjectEnabler : QBLogicObject
{
    const float CullingRadius = 2;

    readonly ObjectEnabler objectEnabler;
    bool isPlayed, isInitialized;

    public QBObjectEnabler(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        objectEnabler = ((QBObjectEnablerObject)Component!).ObjectEnabler;
        objectEnabler.WoObjectEnabler = this;
    }

    protected override bool HasVisualsInPlaymode => false;

    public override bool ValidateObjectLinkTarget(QBWorldObjectClient wo) => wo is QBCubeModelInstance;

    public override void Initialize()
    {
        base.Initialize();
        isInitialized = true;
        ShowObjects();
        SetupCulling(objectEnabler.Object, CullingRadius);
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
        bool shown = InputState || !isPlayed;
        foreach (var link in ObjectLinkRefs)
        {
            link.IsSet = shown;
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(link.ObjectWOID) is not QBCubeModelBase model)
                continue;
            model.ObjectLinkChanged(shown);
            // What moves is seen as a copy. Several may be linked to it: one is enough.
            if (model.Group is QBMovable mover)
                mover.Visible = model.ObjectLinkRefs.Exists(other => other.IsSet);
        }
    }
}
