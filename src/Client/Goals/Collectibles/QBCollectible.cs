using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>A star that players collect. In team games, it counts for the whole team.</summary>
[Kind(WorldObjectType.CollectibleItem)]
public sealed class QBCollectible : QBGamePointRewardLogicObject
{
    const float CullingRadius = 2;

    /// <summary>The pitches of the local player's stars, in semitones.</summary>
    static readonly int[] scale = [0, 2, 4, 7, 9, 12];

    readonly QBCollectibleObject star;
    readonly HashSet<QBTeam> takenBy = [];

    /// <summary>In games without teams: the ids of other players who have touched the star and therefore have it.</summary>
    readonly HashSet<int> touchedBy = [];

    /// <summary>The team for which the local player last touched the star.</summary>
    QBTeam? claimant;

    bool isTaken;

    public QBCollectible(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        TakenByList = RuntimeDataVariables.New(LiveValue.TakenByList, 1, writeThrough: false);
        star = (QBCollectibleObject)Component!;
        star.TriggerBoxEvents.TriggerEnter += Claim;
        star.AllTriggerBoxEvents.TriggerEnter += ShowTouch;
    }

    /// <summary>Contains the names of the teams that have taken the star, for players who join later.</summary>
    public QBRuntimeDataVariable TakenByList { get; }

    protected override Vector3 GridSize => new(2);

    static bool AreThereTeams => QBGameControllerBase.Game.TeamManager.TeamCount > 1;

    bool IsEnabled => star.EnableController.EnableState == EnableState.Enable;

    public override void Initialize()
    {
        base.Initialize();
        SetupCulling(star.PickupMesh, CullingRadius);
        if (!QBGameControllerBase.Game.IsRoundOver && TakenByList.Value is DataDictionary names)
            foreach (string name in names.Keys)
                if (Enum.TryParse(name, out QBTeam team))
                    takenBy.Add(team);
        Show();
    }

    public override void Reset()
    {
        base.Reset();
        Show();
    }

    /// <summary>The server has confirmed that a player has taken the star.</summary>
    public void OnPickup(int actorNr)
    {
        if (!QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(actorNr, out var player))
            return;
        bool isOwn = player == QBGameControllerBase.LocalPlayer;
        // The local player may have changed teams since.
        var team = isOwn ? claimant ?? player.Team : player.Team;
        // A team member may have been faster.
        if (!AreThereTeams || takenBy.Add(team))
            StarLeap.Start(star.LeapTemplate, player);
        if (AreThereTeams ? team != QBGameControllerBase.LocalPlayer.Team : !isOwn)
            return;
        GreyOut();
        if (isOwn)
            star.Effects.State = CollectibleClientState.PickedUp;
    }

    /// <summary>Makes the star available to everybody. Call this before <see cref="Reset"/> when a round begins.</summary>
    internal void Forget()
    {
        takenBy.Clear();
        touchedBy.Clear();
    }

    void Show()
    {
        if (isTaken)
            star.GreyOutObject.GreyIn();
        isTaken = false;
        star.Effects.State = CollectibleClientState.Visible;
        // Empty without teams. While the world loads, their spawn points may not exist yet.
        if (takenBy.Contains(QBGameControllerBase.LocalPlayer.Team))
            GreyOut();
    }

    void GreyOut()
    {
        isTaken = true;
        star.GreyOutObject.GreyOut();
        star.Effects.State = CollectibleClientState.Invisible;
    }

    void Claim(int instigator)
    {
        if (!IsEnabled || isTaken || star.Effects.State != CollectibleClientState.Visible
            || !QBReachable.HasPlayer(instigator))
            return;
        star.Effects.State = CollectibleClientState.PickingUp;
        claimant = QBGameControllerBase.LocalPlayer.Team;
        QBGameControllerBase.OperationRequests.ReachGoal(Id, instigator);
    }

    /// <summary>Plays the sound and particles when any player takes the star.</summary>
    void ShowTouch(int instigator)
    {
        if (!IsEnabled || QBGameControllerBase.WOCM.GetWorldObjectClient(instigator) is not { } visitor
            || !QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(visitor.OwnerActorNr, out var player)
            || (player == QBGameControllerBase.LocalPlayer ? isTaken
                : AreThereTeams ? takenBy.Contains(player.Team) : !touchedBy.Add(player.ActorNr)))
            return;
        star.AudioSource.Pitch = player == QBGameControllerBase.LocalPlayer ? FindPitch() : 1;
        star.AudioSource.Play();
        star.Particles.Play();
    }

    /// <summary>The pitch rises with each star of the local player. The last one is an octave above the first.</summary>
    static float FindPitch()
    {
        var conditions = QBGameControllerBase.Game.WinningConditionManager;
        int others = conditions.GetSingletonWinnerConditionByType<AllCollectiblesCollected>()!.Limit - 1;
        float found = WinningConditionControl.GetScore(GameStatCounterType.Collectible);
        int step = others > 0 ? (int)(Math.Min(1, found / others) * (scale.Length - 1)) : scale.Length - 1;
        return MathF.Pow(2, scale[step] / 12f);
    }
}

public sealed class QBCollectibleObject : ObjectTemplate
{
    public required GreyOutObjectScript GreyOutObject { get; set; }

    public required SceneObject PickupMesh { get; set; }

    /// <summary>Has a <see cref="StarLeap"/>.</summary>
    public required SceneObject LeapTemplate { get; set; }

    public required ObjectParticleEmitterScript Particles { get; set; }

    public required AudioSource AudioSource { get; set; }

    public required WorldObjectEnableController EnableController { get; set; }

    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public required AllWorldObjectTriggerBoxEvents AllTriggerBoxEvents { get; set; }

    public required CollectibleEffects Effects { get; set; }
}

/// <summary>The state of a star for the local player.</summary>
public enum CollectibleClientState
{
    Visible,

    /// <summary>The player has taken it. It is invisible for a moment.</summary>
    PickedUp,

    /// <summary>It grows back to its normal size.</summary>
    ReShowing,

    /// <summary>It is animated again, but grayed out and can't be taken.</summary>
    Invisible,

    /// <summary>The player has touched it, and the server hasn't confirmed it yet.</summary>
    PickingUp,
}

/// <summary>Animates a star while it waits, is taken and reappears.</summary>
public sealed class CollectibleEffects : Component
{
    /// <summary>Durations in seconds.</summary>
    const float PickedUpDuration = 0.8f, ReshowingDuration = 0.5f, MaxClaimDuration = 4;

    CollectibleClientState state;
    double since;

    /// <summary>Radians per second.</summary>
    public float RotationSpeed { get; set; } = 0.6f;

    public CollectibleClientState State
    {
        get => state;
        set => (state, since) = (value, Time.Real);
    }

    protected override void Update()
    {
        float age = (float)(Time.Real - since);
        if (state == CollectibleClientState.PickedUp && age > PickedUpDuration)
            State = CollectibleClientState.ReShowing;
        else if (state == CollectibleClientState.ReShowing && age > ReshowingDuration)
            State = CollectibleClientState.Invisible;
        else if (state == CollectibleClientState.PickingUp && age > MaxClaimDuration)
            // The server hasn't responded, so the player can try again.
            State = CollectibleClientState.Visible;

        switch (state)
        {
            case CollectibleClientState.PickedUp:
                Transform.LocalScale = Vector3.Zero;
                break;
            case CollectibleClientState.ReShowing:
                // Ends at the minimum size of the normal animation.
                Transform.LocalScale = new(1.2f * age);
                break;
            case CollectibleClientState.Visible or CollectibleClientState.Invisible:
                Transform.LocalScale = new(0.7f + 0.1f * MathF.Sin(3 * (float)Time.Real));
                Transform.Rotate(Vector3.UnitY, RotationSpeed * Time.Delta * (180 / MathF.PI));
                break;
        }
    }
}
