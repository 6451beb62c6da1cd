namespace Pavuro.Model;

/// <summary>Goes on and off by itself, unless its links keep it off.</summary>
sealed class PulseLogic : LogicNode
{
    const string StartKey = "currentStartTime";

    int start, on, period;

    protected override void Act(bool isChange)
    {
        int passed = Logic.TimeStamp - start;
        Send(IsHot && (period == 0 ? passed : passed % period) < on);
        if (IsHot)
            Wake();
    }

    protected override void ReadSettings()
    {
        on = LogicObjectManager.Milliseconds(WorldObject.GetSetting<float>("intervalOn"));
        period = on + LogicObjectManager.Milliseconds(WorldObject.GetSetting<float>("intervalOff"));
    }

    protected override void Load(DataDictionary values) => start = values.GetValueOrDefault(StartKey) as int? ?? Logic.TimeStamp;

    protected internal override void Save(DataDictionary values)
    {
        base.Save(values);
        values[StartKey] = start;
    }

    protected override void Restart() => start = Logic.TimeStamp;
}
