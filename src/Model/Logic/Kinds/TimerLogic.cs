namespace Pavuro.Model;

/// <summary>Gives a signal some time after it got one, and for as long as it is set to. Nothing stops it on the way.</summary>
sealed class TimerLogic : LogicNode
{
    const int idle = -1;
    const string elapsedKey = "cT";

    int elapsed = idle, delay, duration;

    protected override void Act(bool isChange)
    {
        if (isChange && IsHot && elapsed == idle)
            elapsed = 0;
        if (elapsed > delay + duration)
            elapsed = idle;
        Send(elapsed > delay);
        if (elapsed == idle)
            return;
        elapsed += LogicObjectManager.FrameMilliseconds;
        Wake();
    }

    protected override void ReadSettings()
    {
        delay = LogicObjectManager.Milliseconds(WorldObject.GetSetting<float>("time"));
        duration = LogicObjectManager.Milliseconds(WorldObject.GetSetting<float>("duration"));
    }

    protected override void Load(DataDictionary values) => elapsed = values.GetValueOrDefault(elapsedKey) as int? ?? idle;

    protected internal override void Save(DataDictionary values)
    {
        base.Save(values);
        values[elapsedKey] = elapsed;
    }

    protected override void Restart() => elapsed = idle;
}
