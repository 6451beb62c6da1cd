/*
 * Turns the cube models among a body's children into the parts of an avatar, or of an object
 * standing on its own. Initialize and InitializeInventory both call AttachCubes, which collects
 * the models and hands them to BodyData by name, and then OnDataUpdate, which puts on the
 * accessories. The setters for visibility and colliders loop over the collected models, so they
 * reach only parts that are already attached. Animation, blinking, blob shadow and accessories
 * belong to the template's QBBodyObject, and Attach and Detach connect them to an avatar or
 * release them.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Avatars;

/// <summary>
/// The body of an avatar, with a cube model for each part, attached to the bones of its template. A body without an avatar is a normal
/// object in the world.
/// </summary>
[Kind(BlueprintType.Body)]
public sealed class QBBody : QBBlueprintBase, IWorldObjectWithModelingConstraint
{
    /// <summary>
    /// Serves as the local bounds of every body, whatever cubes and accessories it has;
    /// MeasureHeight works out the actual height.
    /// </summary>
    static readonly Bounds extent = new(new(0, 1, 0), new(0.8f, 2.2f, 1));

    /// <summary>
    /// Wear passes these names to GetBodyPart, so they must match the names of the body's children.
    /// </summary>
    static readonly string[] clothed = [nameof(BodyData.PartIndex.Torso), nameof(BodyData.PartIndex.RArm), nameof(BodyData.PartIndex.LArm)];

    readonly QBBodyObject bodyObject;
    readonly List<QBCubeModelInstance> attachedPartModels = [];
    /// <summary>
    /// Cache by model ID, which GetModelConstaint fills at the first request for a part.
    /// </summary>
    readonly Dictionary<int, IModelingConstraint> constraints = [];
    bool collidersEnabled = true, shadowVisible = true, visible = true, initialized, hasAvatarBeenAttached;

    public QBBody(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        bodyObject = SceneObject.Get<QBBodyObject>()!;
        // The group has to be in the map already: if it is missing, the body counts as one without
        // an avatar.
        hasAvatarBeenAttached = worldObjects.GetValueOrDefault(GroupId) is QBAvatar or QBBuildModeAvatar;
        PreviewLayerMask |= LayerFlags.Player;
        SceneObject.Layer = LayerUtil.GetLayerNumber(LayerToSetTo);
    }

    public BoneAnimation Animation => bodyObject.BoneAnimation;

    public BodyData BodyData => bodyObject.BodyData;

    public AvatarBlinker Blinker => bodyObject.AvatarBlinker;

    public BodyAccessories Accessories => bodyObject.Accessories;

    public AvatarBlobShadowController BlobShadow => bodyObject.AvatarBlobShadowController;

    public IReadOnlyList<QBCubeModelInstance> AttachedParts => attachedPartModels;

    /// <summary>Name of the layer for its parts.</summary>
    public string LayerToSetTo { get; set; } = nameof(LayerFlags.Player);

    /// <summary>Whether the body belongs to an avatar or another group.</summary>
    public bool IsPlayerBody => Group?.Group is not null;

    /// <summary>The parts move with the bones.</summary>
    public override bool MovesMembers => true;

    public override bool Visible
    {
        get => visible;
        set
        {
            if (visible == value)
                return;
            visible = value;
            UpdateVisibility();
        }
    }

    /// <summary>Whether the blob shadow is shown together with the body.</summary>
    public bool ShadowVisible
    {
        get => shadowVisible;
        set
        {
            if (shadowVisible == value)
                return;
            shadowVisible = value;
            UpdateVisibility();
        }
    }

    public bool CollidersEnabled
    {
        get => collidersEnabled;
        set
        {
            // There is no check for an unchanged value, because newly attached chunks have not
            // received it yet. Initialize relies on this when it sets true, which is also the
            // field's initial value.
            collidersEnabled = value;
            Collider.OrNull()?.Enabled = value;
            foreach (var model in attachedPartModels)
                foreach (var (_, chunk) in model.ChunkInstances)
                    chunk.Collider.Enabled = value;
        }
    }

    public override void Initialize()
    {
        // A second run would add every part to attachedPartModels again.
        if (initialized)
        {
            Log.Warning($"Trying to initialize body {Id} more than once");
            return;
        }
        base.Initialize();
        AttachCubes();
        OnDataUpdate();
        // Only a body without an avatar can be hit through its own colliders.
        CollidersEnabled = !hasAvatarBeenAttached;
        BlobShadow.Enabled = hasAvatarBeenAttached;
        initialized = true;
        UpdateVisibility();
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        AttachCubes();
        OnDataUpdate();
        // Off regardless of hasAvatarBeenAttached, unlike in Initialize.
        CollidersEnabled = false;
        BlobShadow.Enabled = false;
    }

    /// <summary>Updates the worn accessories.</summary>
    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        Accessories.Wear(WornAccessory.Read(WornAccessory.DataIn(Data)));
    }

    /// <summary>Called when the body becomes that of an avatar.</summary>
    public void Attach(QBAvatar? avatar, bool isLocal)
    {
        // Set even for a null avatar, so that an Initialize that runs later turns the colliders
        // off.
        hasAvatarBeenAttached = true;
        if (avatar is null)
            return;
        Animation.Attach(avatar, isLocal);
        Blinker.EnableBlinking();
        CollidersEnabled = false;
        BlobShadow.Enabled = true;
    }

    public void Detach()
    {
        Animation.Detach();
        Blinker.DisableBlinking();
        BlobShadow.Enabled = false;
    }

    /// <summary>Starts an animation immediately.</summary>
    public void StartAnimation(string name) => Animation.StartAnimation(name, QBNetworkGame.ServerTimeInMilliSeconds);

    /// <param name="record">The avatar's runtime value "animation".</param>
    public void OnAnimationUpdate(object? record) => Animation.AnimationChangeHandler(record);

    public QBCubeModelInstance? GetBodyPart(string name) => GetChild(name) as QBCubeModelInstance;

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => extent;

    /// <summary>
    /// Searches the children for the name that belongs to the model's ID, because BodyData gives
    /// the limits for size and cube count by part name. A model that is not a part yields null, and
    /// this is not cached, so a child added later is still found.
    /// </summary>
    public IModelingConstraint? GetModelConstaint(QBCubeModelInstance model)
    {
        if (constraints.TryGetValue(model.Id, out var constraint))
            return constraint;
        foreach (var (name, id) in ChildIds)
            if (id is int part && part == model.Id)
                return constraints[model.Id] =
                    new ModelingBoxCountConstraint(model, MathFunctions.ToIntVector(BodyData.GetPartConstraintMin((string)name)),
                    MathFunctions.ToIntVector(BodyData.GetPartConstraintMax((string)name)),
                    BodyData.GetPartConstraintMinCount((string)name));
        return null;
    }

    /// <summary>The copy belongs to no avatar.</summary>
    public override QBWorldObjectClient Clone(int ownerActorNumber, int cloneGroupId, CloneBookkeeping cloneBookkeeping,
        WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var copy = base.Clone(ownerActorNumber, cloneGroupId, cloneBookkeeping, worldObjects, prototypes);
        // The constructor may have set the flag from the copy's group, and Initialize would then
        // turn off the colliders of a body that stands on its own.
        if (copy is QBBody body)
            body.hasAvatarBeenAttached = false;
        return copy;
    }

    /// <summary>Colors torso and arms in a team's color, or in their own colors for no team.</summary>
    public void Wear(QBTeam team)
    {
        if (MaterialLoader.Current.OrNull() is not { } loader)
            return;
        foreach (string name in clothed)
        {
            if (GetBodyPart(name) is not { } model)
                continue;
            // Skin-colored torsos are colored too, because the team must always be visible.
            var material = team == QBTeam.None ? loader.CubeModelMaterial
                : loader.GetClothes(Styles.GetTeamColor(team, dark: false), showsSkin: name != nameof(BodyData.PartIndex.Torso));
            foreach (var (_, chunk) in model.ChunkInstances)
                chunk.Renderer.SharedMaterial = material;
        }
    }

    /// <summary>Height in meters from the feet to the top of all visible parts and accessories.</summary>
    public float MeasureHeight()
    {
        var parts = SceneObject.GetAllBelow<MeshRenderer>();
        float feet = Transform.Position.Y;
        // Disabled renderers don't count. If none is left, DefaultIfEmpty supplies a 0, since Max
        // throws on an empty sequence of floats. With the feet at 3 and the highest top at 5.1,
        // the result is 2.1.
        return parts.Where(static part => part.Enabled).Select(part => part.Bounds.Max.Y - feet).DefaultIfEmpty().Max();
    }

    void AttachCubes()
    {
        foreach (string name in ChildIds.Keys)
        {
            // Children that are not cube models are skipped.
            if (GetBodyPart(name) is not { } model)
                continue;
            attachedPartModels.Add(model);
            model.SceneObject.Name = $"{name} model {model.Id}";
            // The layer is read here, so another value of LayerToSetTo must be set before
            // Initialize or InitializeInventory.
            LayerUtil.SetLayerRecursively(model.Transform, LayerToSetTo);
            BodyData.Attach(name, model.SceneObject);
        }
        // Visible may have changed before there were parts to receive it.
        ShowParts();
        Blinker.MeshFilters = [.. attachedPartModels.SelectMany(model => model.MeshFilters)];
    }

    void UpdateVisibility()
    {
        ShowParts();
        if (shadowVisible)
            BlobShadow.Enabled = visible;
        Blinker.Visible = Accessories.IsVisible = visible;
    }

    void ShowParts()
    {
        foreach (var model in attachedPartModels)
            foreach (var (_, chunk) in model.ChunkInstances)
                chunk.Renderer.Enabled = visible;
    }
}

/// <summary>An object that limits where builders can change the cubes of its models.</summary>
public interface IWorldObjectWithModelingConstraint
{
    /// <summary>
    /// Callers must handle null, which QBBody returns for a model that is not one of its parts.
    /// </summary>
    IModelingConstraint? GetModelConstaint(QBCubeModelInstance model);
}
