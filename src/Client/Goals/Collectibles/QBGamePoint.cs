using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>A crystal: a game point for who takes it.</summary>
[Kind(WorldObjectType.GamePoint)]
public sealed class QBGamePoint : QBReachable
{
    readonly QBGamePointObject crystal;
    readonly Comeback comeback;
    bool isTaken;

    public QBGamePoint(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        crystal = (QBGamePointObject)Component!;
        comeback = new(this, Show);
    }

    public override bool IsReachable => !isTaken;

    public override void Reset()
    {
        base.Reset();
        Show();
    }

    protected override bool Reach(int instigator)
    {
        isTaken = true;
        crystal.RotateLocal.Rest(float.PositiveInfinity);
        if (comeback.IsSet)
            crystal.PickupItem.GreyOut();
        else
            crystal.PickupItem.Hide();
        crystal.Particles.Play();
        QBGameControllerBase.OperationRequests.ReachGoal(Id, instigator);
        QBGameControllerBase.Game.FakeGamePointGainEffectManager.FakeGainEffect(GamePointRewardAmount);
        comeback.Start();
        return true;
    }

    void Show()
    {
        if (!isTaken)
            return;
        isTaken = false;
        comeback.Stop();
        crystal.RotateLocal.Rest(0);
        crystal.PickupItem.GreyIn();
    }
}

/// <summary>The parts of a game point.</summary>
public sealed class QBGamePointObject : ReachableObject
{
    public required GreyOutObjectScript PickupItem { get; set; }

    public required ObjectParticleEmitterScript Particles { get; set; }

    public required RotateLocal RotateLocal { get; set; }
}
