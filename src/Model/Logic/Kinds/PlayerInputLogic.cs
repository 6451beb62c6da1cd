namespace Pavuro.Model;

/// <summary>What players set off. The server decides, and tells all at the same frame.</summary>
public abstract class PlayerInputLogic : InputSignalReceiver
{
    /// <summary>Whether it is set off.</summary>
    public abstract bool IsFiring { get; }

    public void SetFiring(bool isFiring)
    {
        Logic.Settle();
        Fire(isFiring);
        Wake();
    }

    protected abstract void Fire(bool isFiring);
}

/// <summary>Gives a signal as long as it is set off.</summary>
/// <param name="key">The value that tells so.</param>
/// <param name="setting">How it begins, if its builder may say that. Without, it stays as it is.</param>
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

/// <summary>Gives a signal for a while after it was set off.</summary>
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
