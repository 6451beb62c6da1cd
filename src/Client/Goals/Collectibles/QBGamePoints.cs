using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Goals;

/// <summary>Crystals that only the first player gets. Some reappear later.</summary>
public abstract class QBGamePoints : QBReachable
{
    readonly RespawnTimer comeback;
    bool isTaken;

    protected QBGamePoints(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        comeback = new(this, ComeBack);

    public sealed override bool IsReachable => !isTaken;

    public sealed override void Reset()
    {
        base.Reset();
        ComeBack();
    }

    /// <summary>Makes the crystals unavailable for the rest of the round.</summary>
    public void Disable()
    {
        isTaken = true;
        comeback.Stop();
        ShowDisabled();
    }

    protected sealed override bool Reach(int instigator)
    {
        isTaken = true;
        ShowTaken(comeback.IsSet);
        QBGameControllerBase.OperationRequests.ReachGoal(Id, instigator);
        QBGameControllerBase.Game.FakeGamePointGainEffectManager.FakeGainEffect(GamePointRewardAmount);
        comeback.Start();
        return true;
    }

    /// <param name="comesBack">Whether the crystals will reappear in this round.</param>
    protected abstract void ShowTaken(bool comesBack);

    protected abstract void ShowThere();

    protected abstract void ShowDisabled();

    void ComeBack()
    {
        if (!isTaken)
            return;
        isTaken = false;
        comeback.Stop();
        ShowThere();
    }
}
