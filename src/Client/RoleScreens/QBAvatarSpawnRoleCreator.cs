using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.RoleScreens;

/// <summary>
/// Defines a class that players can choose, and is their spawn point. An avatar on its plate shows the class, and players get a copy of it.
/// </summary>
[Kind(WorldObjectType.AvatarSpawnRoleCreator)]
public sealed class QBAvatarSpawnRoleCreator : QBBlueprintBase, ISpawnRoleCreator
{
    const string TeamKey = "team", TierKey = "RequiredRank", BodyPart = AvatarAttributeSettingType.BodyIdKey;

    /// <summary>The layers of its own parts, without the boxes around selected objects.</summary>
    const LayerFlags Drawn = LayerFlags.Default | LayerFlags.Player | LayerFlags.Logic | LayerFlags.CamRotateTarget
        | LayerFlags.PlayerSelected | LayerFlags.LogicSelected;

    const float CullingRadius = 4, Width = 2.2f;
    const int CullingBand = 3;

    readonly QBAvatarSpawnRoleCreatorObject parts;
    readonly UseInteractor useInteractor;
    readonly SettingsReporter settingsReporter;
    CullingSubscriberDynamic? cullingSubscriber;
    bool isInWorld;

    public QBAvatarSpawnRoleCreator(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        parts = (QBAvatarSpawnRoleCreatorObject)Component!;
        PreviewLayerMask |= LayerFlags.Logic | LayerFlags.Player;
        settingsReporter =
            new(this, SendData, (id, removed) => QBGameControllerBase.OperationRequests.RemoveWorldObjectDataPartial(id, removed));
        settingsReporter.OnValueChangedLocal += change =>
            AvatarPrototype?.PartialUpdateWOData(HashtableFunctions.DeepCopyHashTable(change));
        settingsReporter.OnValueRemovedLocal += RemoveFromPrototype;
        parts.SpawnPlate.TeamTint(Team);
        useInteractor = new(this, parts.UseInteractionRotator, volume: null, _ => false);
        useInteractor.Requirements.Add(new GameRankRequirement(this) { Root = parts.UseInteractionRotator, KeepsSetting = true });
    }

    /// <summary>Called when the class has a different body.</summary>
    public event Action? OnBodyUpdate;

    /// <summary>Called when the server has changed the team, tier or skills.</summary>
    public event Action? OnSettingsUpdate;

    /// <summary>The team that can use the class, or QBTeam.None for all teams. A change takes effect with the server's response.</summary>
    public QBTeam Team
    {
        get => (QBTeam)GetSetting<int>(TeamKey);
        set => QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(Id, TeamKey, (int)value);
    }

    /// <summary>The tier that is required for the class.</summary>
    public GamePassTier Tier
    {
        get => (GamePassTier)GetSetting<int>(TierKey);
        set
        {
            Data![TierKey] = (int)value;
            SendData(Id, new() { { TierKey, (int)value } });
        }
    }

    public bool IsTaken
    {
        set => AvatarPrototype?.SceneObject.SetActive(!value);
    }

    /// <summary>The avatar on the plate. Null if it has been removed.</summary>
    public QBPreviewAvatar? AvatarPrototype { get; private set; }

    /// <summary>The body from which the avatar is created. It is never visible itself.</summary>
    public QBBody? Body => GetChild(BodyPart) as QBBody;

    /// <summary>Reads and changes the skills of the class.</summary>
    public AttributeSettingsManager AttributeSettingsManagerAvatar => new(Data!, AttributeSettingWoType.Avatar, settingsReporter);

    public override void Initialize()
    {
        base.Initialize();
        isInWorld = true;
        AvatarPrototype = Children.OfType<QBPreviewAvatar>().SingleOrDefault();
        QBGameControllerBase.Game.TeamManager.OnAddSpawnPoint(Id, Team);
        useInteractor.UpdateData();
        ShowAvatar();
        cullingSubscriber = new(CullingRadius, CullingBand, SceneObject);
    }

    /// <summary>Only the avatar is visible, not the body from which it was created.</summary>
    public override void InitializeInventory()
    {
        base.InitializeInventory();
        Body?.SceneObject.SetActive(false);
    }

    public void UpdateAvatarBody(SpawnRoleBodySwitchData bodies)
    {
        ChildIds[BodyPart] = bodies.addedBodyWoId;
        ShowAvatar();
        OnBodyUpdate?.Invoke();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        useInteractor.UpdateData();
        if (isInWorld)
            SetLayers();
        OnSettingsUpdate?.Invoke();
    }

    public override void PartialUpdateWOData(DataDictionary woData)
    {
        var before = Team;
        settingsReporter.KeepUnsent(woData);
        base.PartialUpdateWOData(woData);
        AvatarPrototype?.PartialUpdateWOData(HashtableFunctions.DeepCopyHashTable(woData));
        if (Team == before)
            return;
        var teams = QBGameControllerBase.Game.TeamManager;
        teams.OnAddSpawnPoint(Id, Team);
        teams.OnRemoveSpawnPoint(Id, before);
        parts.SpawnPlate.TeamTint(Team);
    }

    public override void PartialRemoveFromWOData(DataDictionary entriesToRemove)
    {
        base.PartialRemoveFromWOData(entriesToRemove);
        RemoveFromPrototype(entriesToRemove);
    }

    protected override Vector3 GridSize => new(Width);

    public override bool Delete(QBWorldObjectClientManager registry, ref string errorText) =>
        QBGameControllerBase.Game.TeamManager.CanDeleteSpawnPoint(ref errorText) && base.Delete(registry, ref errorText);

    public override void Destroy()
    {
        base.Destroy();
        useInteractor.Destroy();
        cullingSubscriber?.Destroy();
        cullingSubscriber = null;
        if (isInWorld && !QBGameControllerBase.Quitting)
            QBGameControllerBase.Game.TeamManager.OnRemoveSpawnPoint(Id, Team);
    }

    static void SendData(int id, DataDictionary change) => QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(id, change);

    void RemoveFromPrototype(DataDictionary removed)
    {
        if (AvatarPrototype?.Data is { } data)
            CommonUtils.PartialRemoveFromHashtable(data, removed, acceptMissingValuesInTarget: true);
    }

    void ShowAvatar()
    {
        SetLayers();
        GetChild(BodyPart)?.SceneObject.SetActive(false);
        AvatarPrototype?.SpawnRoleCreatorId = Id;
    }

    /// <summary>Puts the avatar and its requirements on a layer that players can't see.</summary>
    void SetLayers()
    {
        bool isSelected = SceneObject.Layer == LayerUtil.GetLayerNumber(LayerFlags.LogicSelected);
        LayerUtil.SetLayerRecursively(Transform, (int)Drawn,
            LayerUtil.GetLayerNumber(isSelected ? LayerFlags.LogicSelected : LayerFlags.Logic));
    }
}
