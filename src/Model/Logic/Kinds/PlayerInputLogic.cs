namespace Pavuro.Model;

/// <summary>An object that players trigger. The server decides, and all clients apply the change in the same frame.</summary>
public abstract class PlayerInputLogic : InputSignalReceiver
{
    /// <summary>Whether it is triggered.</summary>
    public abstract bool IsFiring { get; }

    public void SetFiring(bool isFiring)
    {
        Logic.Settle();
        Fire(isFiring);
        Wake();
    }

    protected abstract void Fire(bool isFiring);
}

/// <summary>Outputs a signal while it is triggered.</summary>
/// <param name="key">The runtime value with the current state.</param>
/// <param name="setting">The setting with the state at the start of a round, if builders can set it. Without one, rounds keep the previous
/// state.</param>
sealed class SwitchLogic(string key, string? setting = null) : PlayerInputLogic
{
    bool isFiring;

    public override bool IsFiring => isFiring;

    protected override void Fire(bool isFiring) => this.isFiring = isFiring;

    protected override void OnInputStateUpdate(LogicInputState state) => Output.Send(isFiring);

    protected override void Load(DataDictionary values) => isFiring = values.GetValueOrDefault(key) is true;

    protected internal override void Save(DataDictionary values)
    {
        base.Save(values);
        values[key] = isFiring;
    }

    protected override void Restart()
    {
        if (setting != null)
            isFiring = WorldObject.GetSetting<bool>(setting);
    }
}

/// <summary>Outputs a signal for some time after it was triggered.</summary>
sealed class ButtonLogic : PlayerInputLogic
{
    const int Idle = -1;
    const string ElapsedKey = "cT";

    int elapsed = Idle, duration;

    public override bool IsFiring => elapsed != Idle;

    protected override void Fire(bool isFiring) => elapsed = isFiring ? 0 : Idle;

    protected override void OnInputStateUpdate(LogicInputState state)
    {
        if (elapsed > duration)
        {
            elapsed = Idle;
            WorldObject.OnInputStateChanged();
        }
        Output.Send(elapsed != Idle);
        if (elapsed == Idle)
            return;
        elapsed += LogicObjectManager.FrameMilliseconds;
        Wake();
    }

    protected override void ReadSettings() => duration = LogicObjectManager.Milliseconds(WorldObject.GetSetting<float>("duration"));

    protected override void Load(DataDictionary values) => elapsed = values.GetValueOrDefault(ElapsedKey) as int? ?? Idle;

    protected internal override void Save(DataDictionary values)
    {
        base.Save(values);
        values[ElapsedKey] = elapsed;
    }

    protected override void Restart() => elapsed = Idle;
}
