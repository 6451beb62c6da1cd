using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>One end of a teleporter. Players walk into it, or press the use button if it has a price or requirements.</summary>
[Kind(WorldObjectType.Teleporter)]
public sealed class QBTeleporter : QBLogicObject
{
    const float CullingRadius = 4;

    readonly QBTeleporterObject teleportObject;
    readonly UseInteractor useInteractor;

    /// <summary>Avatars that have just arrived. They must leave the volume before they can teleport again.</summary>
    readonly HashSet<int> avatarIgnoreList = [];

    public QBTeleporter(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        teleportObject = (QBTeleporterObject)Component!;
        var (volume, root) = (teleportObject.TriggerBoxEvents, teleportObject.UseInteractionRotator);
        volume.TriggerEnter += OnEnter;
        volume.TriggerExit += OnExit;
        useInteractor = new(this, root, volume, DoTeleport)
        {
            IsBusy = () => TeleportAvatar.IsRunning,
            Requirements =
            {
                new LevelBasedUseRequirement { Root = root }, new GameCoinLogic { Root = root }, new StarRequirement { Root = root },
                new TeamRequirement(teleportObject.TintObject), new GameRankRequirement(this) { Root = root },
            },
        };
    }

    /// <summary>The other teleporter. Null if it is missing.</summary>
    public QBTeleporter? Target { get; set; }

    public override void Initialize()
    {
        base.Initialize();
        useInteractor.UpdateData();
        SetupCulling(teleportObject.VisualRoot, CullingRadius);
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        teleportObject.ObjParticleSystem.SizeFactor = 0.8f;
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        useInteractor.UpdateData();
    }

    public override bool ValidateObjectLinkTarget(QBWorldObjectClient wo) => wo is QBTeleporter;

    /// <summary>The height snaps to the grid independently of the size.</summary>
    internal override Vector3 GetClosestGridPoint(float gridSize, Vector3 position, Quaternion rotation) =>
        base.GetClosestGridPoint(gridSize, position, rotation) with { Y = MathF.Round(position.Y / gridSize) * gridSize };

    /// <summary>Deletes both teleporters, because one alone is useless.</summary>
    public override bool Delete(QBWorldObjectClientManager registry, ref string errorText) =>
        Group?.Delete(registry, ref errorText) == true;

    public override void Destroy()
    {
        useInteractor.Destroy();
        base.Destroy();
    }

    void OnEnter(int instigator)
    {
        // Players can't use this teleporter by accident, because they have to press the button.
        if (useInteractor.NeedsButton)
            avatarIgnoreList.Remove(instigator);
        else
            DoTeleport(instigator);
    }

    void OnExit(int instigator) => avatarIgnoreList.Remove(instigator);

    /// <summary>Returns false if the avatar can't be teleported.</summary>
    bool DoTeleport(int instigator)
    {
        if (Target is not { } target || TeleportAvatar.IsRunning || avatarIgnoreList.Contains(instigator)
            || QBGameControllerBase.WOCM.GetWorldObjectClient(instigator) is not QBAvatarLocal { IsSpawnRoleActive: true } avatar
            || QBAvatarLocal.IsEnteringVehicle)
            return false;
        avatar.LeaveSeat();
        TemplatePool.Instance.TeleportAvatarTemplate.Object.Copy(WorldPosition, Quaternion.Identity).Get<TeleportAvatar>()!
            .Begin(avatar, target.WorldPosition, () => target.avatarIgnoreList.Add(instigator), useInteractor.ReturnUseCost);
        return true;
    }
}

public sealed class QBTeleporterObject : ObjectTemplate
{
    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public required ParticleSystem ObjParticleSystem { get; set; }

    public required TintObject TintObject { get; set; }

    public required SceneObject VisualRoot { get; set; }

    public required SceneObject UseInteractionRotator { get; set; }
}

/// <summary>Colors the beam, the sparks and the light of a teleporter.</summary>
public sealed class TeleporterTintObject : TintObject
{
    public required MeshRenderer MeshRendererToTint { get; set; }

    public required ParticleSystem ParticleCircleToTint { get; set; }

    public required Light LightToTint { get; set; }

    public override void Tint(Color color)
    {
        MeshRendererToTint.Material.Color = color.WithAlpha(1);
        ParticleCircleToTint.StartColor = (color * 0.5f).WithAlpha(1);
        LightToTint.Color = color;
    }

    public override void TeamTint(QBTeam team) => Tint(team switch
    {
        QBTeam.Blue => new(0.075f, 0.372f, 0.859f, 0),
        QBTeam.Red => new(0.855f, 0, 0, 0),
        QBTeam.Green => new(0, 0.655f, 0, 0),
        QBTeam.Yellow => new(0.7f, 0.7f, 0, 0),
        _ => new(0.82f, 0.82f, 1, 0),
    });
}
