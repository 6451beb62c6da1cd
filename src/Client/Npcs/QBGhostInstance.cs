/*
 * Steers a ghost in fixed steps and shows it in frame updates. Each fixed step takes the avatar
 * nearest to the ghost's home from the shared HauntedAvatars list, moves the point place toward it
 * or along the patrol path, and writes the resulting pose to moveTarget, which the smoothing
 * component on the body was given to follow. GameStateChanged switches between the marker for
 * building and the body for play, and puts the ghost back on its patrol path. Damage depends on
 * place, not on where the body is drawn.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Npcs;

/// <summary>
/// A ghost that haunts its surroundings. It drifts around, based on the server's clock, and moves through walls toward players that come
/// too near. It causes damage while it touches them. It can't be damaged itself.
/// </summary>
[Kind(WorldObjectType.Ghost)]
[Kind(BlueprintType.Ghost)]
public sealed class QBGhostInstance
: QBWorldObjectClient, IUpdatecontrollerSubscriberUpdate, IUpdatecontrollerSubscriberFixedUpdate, IGameStateControllerSubscriber
{
    /// <summary>
    /// TouchSquared is compared with a squared distance, so the ghost touches at about 0.55 meters.
    /// TurnPerSpeed times the pace is the share of the remaining angle that is turned in one fixed
    /// step.
    /// </summary>
    const float PatrolSpeed = 1, DamagePerSecond = 50, TouchSquared = 0.3f, TurnPerSpeed = 0.04f, SphereRadius = 3.4f;
    const int DamagesOverTime = 0;

    /// <summary>
    /// Minimum visible distance in meters from a caught player, so that the ghost doesn't seem to be stuck in the avatar.
    /// </summary>
    const float MinGap = 1;

    /// <summary>
    /// Lifts the patrol path and the culling sphere above the object's origin. Multiplied by an
    /// avatar's scale, it also gives the avatar's middle.
    /// </summary>
    static readonly Vector3 height = Vector3.UnitY;

    /// <summary>The object that builders see, and the one that moves in play mode.</summary>
    readonly SceneObject marker, body;
    /// <summary>
    /// Holds the pose of the latest fixed step, including bobbing and the gap to a caught player.
    /// </summary>
    readonly Transform moveTarget;
    readonly SmoothPhysicsMovement smooth;

    CullingSubscriberBase? cullingSubscriber;
    SphereVolumeIndicator? rangeVis;
    Bounds localBounds;
    /// <summary>
    /// Where the ghost is for chasing and damage, without bobbing or gap.
    /// </summary>
    Vector3 place;
    /// <summary>
    /// The setting behind distance is both the reach of the patrol and the radius around the home
    /// in which players are chased. The value of apart is how far the body is currently held back
    /// from place.
    /// </summary>
    float distance, speed, bobPhase, apart;
    bool isPlayed, isSeen;

    public QBGhostInstance(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        PreviewLayerMask |= LayerFlags.Logic;
        var parts = (GhostObject)Component!;
        (marker, body) = (parts.Marker, parts.Body);
        moveTarget = SceneObject.Create("Ghost physics", SceneObject).Transform;
        smooth = body.Add(new SmoothPhysicsMovement());
        body.ActiveSelf = false;
        ReadWOData();
    }

    /// <summary>Id of the current target; -1 for none.</summary>
    public int Target { get; private set; } = -1;

    public override void Initialize()
    {
        base.Initialize();
        InitializeCommon();
        if (QBGameControllerBase.GameMode == QBGameMode.Edit)
        {
            rangeVis = TemplatePool.Instance.RangeVisualizationObject.Object.Copy(SceneObject).Get<SphereVolumeIndicator>();
            rangeVis!.SetRadius(distance);
        }
        cullingSubscriber = new(SphereRadius, WorldPosition + height, change =>
        {
            isSeen = CullingApiWrapper.Visible(change, CullingApiWrapper.NpcDistanceBandOverride);
            Show();
        }) { DistanceBandIndex = CullingApiWrapper.NpcDistanceBandOverride };
        smooth.Init(moveTarget, cullingSubscriber, null);
        // In play mode the ghost leaves its home, so the home's position must not drag the culling
        // sphere along.
        PositionChanged += (_, change) =>
        {
            if (!isPlayed)
                cullingSubscriber?.Position = change.NewPos + height;
        };
        const UpdateCondition Played = UpdateCondition.INGAME | UpdateCondition.EDITOR_PLAYMODE;
        UpdateController.AddUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_20, Played);
        UpdateController.AddFixedUpdateObject(this, UpdatePriority.PRE_UPDATEBUCKET_20, Played);
        QBGameControllerBase.Game.GameStateController.AddUpdateObject(this);
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        InitializeCommon();
    }

    public override void Destroy()
    {
        UpdateController.RemoveUpdateObject(this);
        UpdateController.RemoveFixedUpdateObject(this);
        QBGameControllerBase.GameOrNull?.GameStateController?.RemoveObject(this);
        base.Destroy();
        // Null for an inventory preview, because only Initialize creates it.
        cullingSubscriber?.Destroy();
        cullingSubscriber = null;
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        ReadWOData();
        rangeVis.OrNull()?.SetRadius(distance);
    }

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => localBounds;

    public void GameStateChanged(UpdateCondition state)
    {
        // Every state except EDITOR counts as played, even one in which the updates don't run.
        isPlayed = state != UpdateCondition.EDITOR;
        // Players can walk through it.
        Collider.OrNull()?.Enabled = !isPlayed;
        if (isPlayed)
        {
            // Sets place too, because the next fixed step continues from there. Otherwise the
            // ghost would resume where its last chase ended.
            body.Transform.Position = place = PatrolAt(Now);
            smooth.Reset();
        }
        Show();
    }

    public void UpdateControllerUpdate() => smooth.SmoothMove();

    public void UpdateControllerFixedUpdate()
    {
        // Measured from the home, not from place. A ghost therefore gives up a player who leaves
        // the sphere around its home, however close behind it is.
        var target = QBGameControllerBase.Game.Get<HauntedAvatars>().FindNearest(WorldPosition);
        if (target is not null && Vector3.Distance(MiddleOf(target), WorldPosition) > distance)
            target = null;
        Target = target?.Id ?? -1;
        Move(target is null ? null : MiddleOf(target));
        // Runs after Move, so it tests the new place. The damage is a share per step: with steps
        // of 0.02 seconds, 50 per second becomes 1 per step.
        if (target is not null && GetSetting<int>("GameEffect") == DamagesOverTime
            && Vector3.DistanceSquared(place, MiddleOf(target)) < TouchSquared)
            target.InteractionDataHandlerBase.OrNull()?.HandleInteraction(
                new(InteractionPackageType.ProximityDamageAndImpulse, DamagePerSecond * Time.FixedDelta, PlayerKilledByType.Ghost),
                local: true);
    }

    /// <summary>Moves back and forth in a slowly rotating direction.</summary>
    /// <param name="time">In seconds of the server's clock.</param>
    public Vector3 PatrolAt(double time)
    {
        // The sine below needs 2π of phase for a full swing. With distance 5 and speed 2, the
        // phase is time / 25, so a swing takes about 157 seconds. The distance is at least 1, so
        // this never divides by zero.
        double phase = time * speed / (distance * 10);
        var way = new Vector3(0, 0, distance * (float)Math.Sin(phase));
        // The direction turns by 100 degrees per unit of phase, about 628 per swing, so successive
        // swings take different lines. The remainder is taken as a double, before the cast, to
        // stay precise when the clock is large.
        return WorldPosition + height + Vector3.Transform(way, Rotations.FromAngles(0, (float)(100 * phase % 360), 0));
    }

    static double Now => QBGameControllerBase.Game.Get<MoveableController>().Time;

    /// <summary>The middle of an avatar's body, which may be shrunken or enlarged.</summary>
    static Vector3 MiddleOf(QBWorldObjectClient avatar) => avatar.WorldPosition + height * avatar.Scale;

    /// <param name="target">Position of the target; null on patrol.</param>
    void Move(Vector3? target)
    {
        float pace = target is null ? PatrolSpeed : speed;
        var goal = target ?? PatrolAt(Now);
        var ahead = goal - place;
        place = Vectors.MoveTowards(place, goal, pace * Time.FixedDelta);
        // Wrapping at a full turn doesn't show, since the sine repeats there. A faster ghost also
        // bobs faster.
        bobPhase = (bobPhase + pace * Time.FixedDelta) % MathF.Tau;
        // Keeps the ghost upright on patrol. In a chase it tilts toward its target.
        if (target is null)
            ahead.Y = 0;
        // Within 0.1 meters of the goal the old rotation stays, because so short a vector gives no
        // steady direction.
        if (ahead.LengthSquared() > 0.01f)
            moveTarget.Rotation = Rotations.Slerp(moveTarget.Rotation, Rotations.Look(Vectors.Normalize(ahead)), TurnPerSpeed * pace);
        // At 0.4 meters from the target, the wanted setback is 0.6. It is approached gradually, so
        // that the body doesn't jump when a player is caught or lost.
        apart = Numbers.MoveTowards(apart, target is null ? 0 : MathF.Max(0, MinGap - Vector3.Distance(place, goal)),
            speed * Time.FixedDelta);
        // Uses the rotation set just above, so the body backs away along its current line of
        // sight.
        moveTarget.Position = place + new Vector3(0, MathF.Sin(bobPhase), 0) - moveTarget.Forward * apart;
    }

    void InitializeCommon()
    {
        localBounds = marker.Transform.GetVisibleBounds()?.Transform(Transform.WorldToLocal) ?? new(height, Vector3.One);
    }

    /// <summary>
    /// PatrolAt divides by the distance, hence the minimum. A speed of 0 leaves the patrol goal at
    /// the center.
    /// </summary>
    void ReadWOData() => (distance, speed) = (MathF.Max(1, GetSetting<float>("Distance")), GetSetting<float>("Speed"));

    /// <summary>
    /// Called after changes of visibility and of game state. It derives everything from both flags,
    /// so their order doesn't matter.
    /// </summary>
    void Show()
    {
        body.ActiveSelf = isPlayed && isSeen;
        marker.ActiveSelf = !isPlayed;
    }
}

/// <summary>All avatars that ghosts can attack. Found once per fixed step for all ghosts.</summary>
sealed class HauntedAvatars
{
    readonly List<QBWorldObjectClient> avatars = [];
    /// <summary>
    /// Negative, so that the first call fills the list.
    /// </summary>
    double foundAt = -1;

    public QBWorldObjectClient? FindNearest(Vector3 place)
    {
        // Time.Fixed stays the same within a fixed step, so the first ghost to ask fills the list
        // and the others reuse it.
        if (foundAt != Time.Fixed)
        {
            foundAt = Time.Fixed;
            avatars.Clear();
            foreach (int id in QBGameControllerBase.WOCM.GetIdsByType(WorldObjectType.PlayModeAvatar))
                if (QBGameControllerBase.WOCM.GetWorldObjectClient(id) is { } avatar && NpcTargets.Is(avatar))
                    avatars.Add(avatar);
        }
        // Stays null if there are no avatars. Of two at the same distance, the first in the list
        // wins.
        QBWorldObjectClient? nearest = null;
        float best = float.MaxValue;
        foreach (var one in avatars)
            if (Vector3.DistanceSquared(one.WorldPosition, place) is var away && away < best)
                (nearest, best) = (one, away);
        return nearest;
    }
}

/// <summary>
/// The constructor of QBGhostInstance casts its component to this type and reads both parts, so a
/// ghost's template must have it.
/// </summary>
public sealed class GhostObject : ObjectTemplate
{
    /// <summary>Shown at the ghost's original position while building.</summary>
    public required SceneObject Marker { get; set; }

    /// <summary>The ghost in play mode.</summary>
    public required SceneObject Body { get; set; }
}
