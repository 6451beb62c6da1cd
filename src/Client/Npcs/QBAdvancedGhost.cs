/*
 * Connects an oculus to the world: it assembles the parts, applies the builders' settings and
 * passes on game states, resets and hits. Initialize gives the body and a new interactable to
 * Behavior, attaches the cubes, applies the settings and then registers for state changes.
 * InitializeInventory builds only a preview, in which the interactable stays null, and
 * OnDataUpdate and Reset do nothing in that case. Damage arrives through the interactable's Hurt
 * event and ends in OnHurt. The perception and the spinning body call IsPrey and IsFoe to choose
 * whom to attack or damage.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>
/// The oculus, an eye in a spinning body of cubes that attacks players who come near. Builders set its body, territory and team.
/// </summary>
[Kind(WorldObjectType.AdvancedGhost)]
public sealed class QBAdvancedGhost : QBBlueprintBase, IGameStateControllerSubscriber, ITeamInteractorNPC, IHealRayAttachementObject
{
    const string BodyPart = "BodyCubeModel";
    const float DeathExplosionDamage = 20, DeathExplosionRadius = 5, DeathExplosionImpulse = 1000;

    readonly AdvancedGhostObject advGhostObject;
    ClientSideNPCInteractable? interactable;
    AdvancedGhostIcon? icon;
    AdvancedGhostCubeModelWrapper? wrapper;

    public QBAdvancedGhost(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        advGhostObject = (AdvancedGhostObject)Component!;

    public override Vector3 WorldPivot => WorldPosition;

    public override bool MovesMembers => true;

    /// <summary>
    /// A missing value and None both become Server, so this never returns None. IsOnSameTeam(None)
    /// is therefore false even if None is stored.
    /// </summary>
    public QBTeam Team => Data!.GetValueOrDefault("team") is int team && team != (int)QBTeam.None ? (QBTeam)team : QBTeam.Server;

    public AdvancedGhostBehaviour Behavior => advGhostObject.Behavior;

    /// <summary>Null for a preview.</summary>
    public ClientSideNPCInteractable? Interactable => interactable;

    public override void Initialize()
    {
        base.Initialize();
        // Without a body, the interactable and wrapper stay null and the oculus isn't registered
        // for state changes.
        if (GetChild(BodyPart) is not QBCubeModelInstance body)
            return;
        advGhostObject.InteractionHandler.FindWorldObjectParent();
        interactable = SceneObject.Add(new ClientSideNPCInteractable());
        interactable.Hurt += OnHurt;
        Behavior.Init(this, body, interactable);
        Wear(body);
        if (QBGameControllerBase.GameMode == QBGameMode.Edit)
            icon = AdvancedGhostIcon.Create(this, body);
        // Comes after the icon is created, because the icon gets its range and team here.
        ShowSettings();
        // Registered last, because GameStateChanged uses the wrapper, the icon and the initialized
        // Behavior.
        QBGameControllerBase.Game.GameStateController.AddUpdateObject(this);
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        Behavior.Object.ActiveSelf = false;
        if (GetChild(BodyPart) is not QBCubeModelInstance body)
            return;
        // The icon shows its own copy of these cubes.
        body.SceneObject.ActiveSelf = false;
        icon = AdvancedGhostIcon.Create(this, body);
        // A preview never runs ShowSettings, so the team is set here.
        icon.SetTeam(Team);
    }

    public override void Destroy()
    {
        // The null checks allow for a game that is already gone.
        QBGameControllerBase.GameOrNull?.GameStateController?.RemoveObject(this);
        base.Destroy();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        if (interactable == null)
            return;
        interactable.GiveLivesBack();
        ShowSettings();
    }

    void ShowSettings()
    {
        var ground = OculusTerritory.Of(this);
        Behavior.SetGround(ground);
        advGhostObject.TintObject.TeamTint(Team);
        advGhostObject.InteractionHandler.OwnTeam = Team;
        // SetRange doubles the radius, because the line spans both directions: a radius of 6 gives
        // a line of length 12.
        icon.OrNull()?.SetRange(ground.Radius);
        icon.OrNull()?.SetTeam(Team);
        // Neutral NPCs don't need this setting. Every builder's client sends this request, and the server handles it once.
        if (Data!.GetValueOrDefault("team") is (int)QBTeam.None && QBGameControllerBase.GameMode == QBGameMode.Edit)
            QBGameControllerBase.OperationRequests.RemoveWorldObjectDataPartial(Id, "team");
    }

    public void GameStateChanged(UpdateCondition state)
    {
        // Every state except EDITOR counts as played.
        bool isPlayed = state != UpdateCondition.EDITOR;
        if (isPlayed && wrapper is { CubeModelIsBeingEdited: true })
            wrapper.ExitEdit();
        // Builders select the icon. In play mode, the collider of the eye is used.
        Collider.OrNull()?.Enabled = !isPlayed;
        icon.OrNull()?.Object.ActiveSelf = !isPlayed;
        Behavior.SetGameMode(isPlayed);
    }

    /// <summary>Opens the cubes of the body for editing.</summary>
    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        if (wrapper is null)
            return false;
        // Hides the rotating copy while the actual cubes are edited. OnExitObject shows it again.
        icon.OrNull()?.Object.ActiveSelf = false;
        editor.EnterGroup(this);
        return wrapper.OnEnterObject(editor, Transform);
    }

    public override bool OnExitObject(IEditorStateMachine editor)
    {
        icon.OrNull()?.Object.ActiveSelf = true;
        return wrapper?.OnExitObject(editor) ?? false;
    }

    /// <summary>Resets the oculus at the start of a round.</summary>
    public override void Reset()
    {
        if (interactable == null)
            return;
        interactable.Reset();
        Behavior.Reset();
    }

    public bool IsOnSameTeam(QBTeam team) => team == Team;

    /// <summary>Whether the oculus can attack an object: not those that can't be hit, its own team, or others of its kind.</summary>
    internal bool IsPrey(QBWorldObjectClient wo) => wo is not QBAdvancedGhost && NpcTargets.Is(wo) && IsFoe(wo);

    /// <summary>Always true without teams.</summary>
    public bool IsFoe(QBWorldObjectClient wo) =>
        QBGameControllerBase.Game.TeamManager is var teams && (teams.TeamCount < 2 || teams.GetTeamFromActorNr(wo.OwnerActorNr) != Team);

    /// <summary>
    /// The visible eye moves, while WorldPosition is the centre from which the perception measures
    /// the roaming radius. Aiming and distance checks therefore need this position.
    /// </summary>
    public override Vector3 GetTargetPosition() => Behavior.GhostVisualization.Transform.Position;

    public SceneObject GetHealRayAttachmentObject() => Behavior.GhostVisualization.GhostEye.EyeBall.Object;

    /// <summary>
    /// A constant box centred one unit above the origin, whatever cubes the builder has placed.
    /// </summary>
    public override Bounds GetLocalBounds(BoundsContext boundsContext) => new(Vector3.UnitY, new(3));

    public override void Select(Color color) => AddSelectionBox(color);

    public override void DeSelect()
    {
        base.DeSelect();
        RemoveSelectionBox();
    }

    /// <summary>Attaches the cubes to the eye. They hit players, but aren't solid.</summary>
    void Wear(QBCubeModelInstance body)
    {
        var visible = Behavior.GhostVisualization;
        LimitCubes(BodyPart, body);
        wrapper = new(body, visible.Transform);
        // AdvancedGhostBodyRotateWeapon searches this layer for overlaps with the body's id. On
        // another layer, the cubes would no longer hit anybody.
        LayerUtil.SetLayerRecursively(body.Transform, LayerUtil.GetLayerNumber(LayerFlags.Player));
        body.Show(true);
        // From now on, the visualization's Update spins the cubes.
        visible.Body = body.Transform;
    }

    /// <summary>
    /// Negative damage is healing: RayHeal arrives as -1, so ShowHit blinks in the healing colour
    /// and plays no damage sound.
    /// </summary>
    void OnHurt(float damage, bool isKilled)
    {
        Behavior.GhostVisualization.ShowHit(damage);
        // Each client computes the health itself, so each one starts this explosion on its own, as
        // a local effect.
        if (isKilled)
            SharedWorldObjectGameplayFunctions.Explosion.Explode(TemplatePool.Instance.ParticleExplosion, GetTargetPosition(),
                DeathExplosionDamage,
                DeathExplosionRadius, DeathExplosionImpulse, local: true, null, WorldIDsRecursive());
    }
}

/// <summary>
/// The constructor casts the template's component to this type, so an oculus template must carry
/// it.
/// </summary>
public sealed class AdvancedGhostObject : ObjectTemplate
{
    public required AdvancedGhostTintObject TintObject { get; set; }

    public required AdvancedGhostBehaviour Behavior { get; set; }

    public required ClientSideNPCInteractionHandler InteractionHandler { get; set; }
}

/// <summary>Shows the iris of the team in the eye of an oculus.</summary>
public sealed class AdvancedGhostTintObject : TintObject
{
    public List<OculusTeamSceneObject> TeamIrisObjects { get; set; } = [];

    /// <summary>
    /// Only logs, because the look depends on the team: ShowSettings calls TeamTint at the start
    /// and after each data change.
    /// </summary>
    public override void Tint(Color color) =>
        Log.Warning("Attempting to tint oculus object, this is not supposed to be called due to changes to oculus teams.");

    public override void TeamTint(QBTeam team) => OculusTeamSceneObject.Show(TeamIrisObjects, team);
}
