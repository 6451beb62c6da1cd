using System.Collections;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>Makes an object reappear some time after it was taken, if the builder has chosen that.</summary>
public sealed class RespawnTimer(QBWorldObjectClient worldObject, Action respawn)
{
    Routine? waiting;

    public bool IsSet => Seconds > 0;

    int Seconds => worldObject.Data?.GetValueOrDefault("respawnTime") as int? ?? 0;

    public void Start()
    {
        if (IsSet)
            waiting = worldObject.Component!.StartRoutine(Wait());
    }

    public void Stop() => waiting?.Stop();

    IEnumerator Wait()
    {
        yield return Engine.Wait.Seconds(Seconds);
        respawn();
    }
}
