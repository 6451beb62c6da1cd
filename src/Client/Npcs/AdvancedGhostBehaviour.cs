using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Npcs;

/// <summary>
/// The behavior of an oculus. It patrols, stares at players that come near, attacks those that come nearer, and respawns some time after
/// its death. None of this is sent: every client computes it from the server's clock and from the hits that all clients receive.
/// </summary>
public sealed class AdvancedGhostBehaviour : Component
{
    public enum State
    {
        Idle,
        Alert,
        Attack,
        Die,
        Dead,
    }

    const float SphereRadius = 4, ShareToCharge = 0.8f, SecondsToDie = 0.5f, SecondsToGrow = 2;

    QBAdvancedGhost ghost = null!;
    ClientSideNPCInteractable health = null!;
    AdvancedGhostMotor motor = null!;
    AdvancedGhostPerception perception = null!;
    AdvancedGhostBodyRotateWeapon weapon = null!;
    CullingSubscriberBase? cullingSubscriber;
    QBWorldObjectClient? target;
    Vector3 patrolPosition;
    float secondsInState, secondsAlive;
    bool isPlayed;

    public required AdvancedGhostVisualizaton GhostVisualization { get; set; }

    public State CurrentState { get; private set; }

    public void Init(QBAdvancedGhost ghost, QBCubeModelInstance body, ClientSideNPCInteractable health)
    {
        (this.ghost, this.health, perception, motor) = (ghost, health, new(ghost), ghost.SceneObject.Add(new AdvancedGhostMotor()));
        motor.Init(Object, health);
        weapon = new(ghost, body, GhostVisualization.WeaponHitSound);
        body.ChunksChanged += _ => weapon.OnBodyChanged();
        cullingSubscriber = new(SphereRadius, Transform.Position, OnStateChange);
        cullingSubscriber.DistanceBandIndex = CullingApiWrapper.NpcDistanceBandOverride;
        // While the oculus is disabled because of its distance, only this can enable it at its new place.
        ghost.PositionChanged += (_, change) => cullingSubscriber?.Position = change.NewPos;
    }

    /// <summary>Applies new settings of the builder.</summary>
    public void SetGround(OculusTerritory ground) => perception.Ground = ground;

    /// <summary>Shows the oculus only while the world is played.</summary>
    public void SetGameMode(bool isPlayed)
    {
        this.isPlayed = isPlayed;
        Reset();
    }

    /// <summary>Returns to the patrol, at the start of a round.</summary>
    public void Reset()
    {
        Enter(health.IsDead ? State.Dead : State.Idle);
        secondsAlive = SecondsToGrow;
        ReturnToPatrol();
        Show();
    }

    /// <summary>Returns the patrol position at a time of the server's clock.</summary>
    public Vector3 PatrolAt(int time) => ghost.Transform.ToWorld(perception.Ground.PatrolAt(time));

    /// <summary>The patrol continued while the oculus was disabled because of its distance.</summary>
    protected override void OnEnable()
    {
        if (isPlayed)
            ReturnToPatrol();
    }

    protected override void Update()
    {
        if (!isPlayed)
            return;
        secondsInState += Time.Delta;
        secondsAlive += Time.Delta;
        patrolPosition = PatrolAt(ServerTime.Milliseconds);
        perception.Update(patrolPosition);
        var next = Act();
        if (next != CurrentState)
            Enter(next);
        motor.FrameUpdate();
        cullingSubscriber!.Position = Transform.Position;
        Show();
        if (GhostVisualization.Object.IsActive)
            weapon.Update();
    }

    protected override void FixedUpdate()
    {
        if (!isPlayed)
            return;
        if (CurrentState == State.Attack && target is not null)
            motor.Move(target.GetTargetPosition() - GhostVisualization.Transform.LocalPosition, perception.Ground.Speed, charges: true);
        else
            motor.Move(PatrolAt(unchecked(ServerTime.Milliseconds + (int)(1000 * AdvancedGhostMotor.Delay))),
                perception.Ground.Speed, charges: false);
    }

    protected override void OnDestroy()
    {
        cullingSubscriber?.Destroy();
        cullingSubscriber = null;
    }

    State Act()
    {
        if (CurrentState is not (State.Die or State.Dead) && health.IsDead)
            return State.Die;
        switch (CurrentState)
        {
            case State.Idle or State.Alert:
                target = perception.GetNewTarget(patrolPosition);
                return target is null ? State.Idle
                    : CurrentState == State.Alert
                        && Vector3.Distance(target.WorldPosition, Transform.Position) < perception.Ground.Perception * ShareToCharge
                        ? State.Attack
                    : State.Alert;
            case State.Attack:
                target = perception.GetCurrentTarget() ?? perception.GetNewTarget(patrolPosition);
                return target is null ? State.Idle : State.Attack;
            case State.Die:
                return secondsInState < SecondsToDie ? State.Die : State.Dead;
            default:
                return health.IsDead ? State.Dead : State.Idle;
        }
    }

    void Enter(State next)
    {
        if (CurrentState == State.Dead && next == State.Idle)
        {
            secondsAlive = 0;
            ReturnToPatrol();
        }
        (CurrentState, secondsInState) = (next, 0);
        (weapon.Strength, GhostVisualization.RotationSpeed) = next switch
        {
            State.Idle => (0.3f, 0.3f),
            State.Alert => (0.5f, 0.7f),
            State.Attack => (1, 1),
            _ => (weapon.Strength, 0.15f),
        };
    }

    void ReturnToPatrol()
    {
        Transform.Position = PatrolAt(ServerTime.Milliseconds);
        motor.Reset();
    }

    void Show()
    {
        GhostVisualization.Object.ActiveSelf = isPlayed && CurrentState != State.Dead;
        GhostVisualization.Size = CurrentState == State.Die
            ? MathF.Max(0, 1 - secondsInState / SecondsToDie)
            : MathF.Min(1, secondsAlive / SecondsToGrow);
        if (CurrentState is State.Alert or State.Attack && target is not null)
            GhostVisualization.GhostEye.UpdateLookAtTarget(target.GetTargetPosition());
        else
            GhostVisualization.GhostEye.ClearLookAtTarget();
    }

    /// <summary>Behind the camera the oculus stays active, because players can hear it.</summary>
    void OnStateChange(SphereChange change) => Object.ActiveSelf = change.Band <= CullingApiWrapper.NpcDistanceBandOverride;
}
