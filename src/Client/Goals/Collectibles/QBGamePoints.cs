using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Goals;

/// <summary>Crystals that only the first player gets. Some reappear later.</summary>
public abstract class QBGamePoints : QBReachable
{
    readonly RespawnTimer respawnTimer;
    bool isTaken;

    protected QBGamePoints(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        respawnTimer = new(this, ComeBack);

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
        respawnTimer.Stop();
        ShowDisabled();
    }

    /// <summary>The player had already taken the crystals before rejoining. If they reappear, that takes the full time again.</summary>
    public void ShowEarlierTake()
    {
        Disable();
        respawnTimer.Start();
    }

    protected sealed override bool Reach(int instigator)
    {
        isTaken = true;
        ShowTaken(respawnTimer.IsSet);
        QBGameControllerBase.OperationRequests.ReachGoal(Id, instigator);
        QBGameControllerBase.Game.FakeGamePointGainEffectManager.FakeGainEffect(GamePointRewardAmount);
        respawnTimer.Start();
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
        respawnTimer.Stop();
        ShowThere();
    }
}
