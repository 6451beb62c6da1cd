namespace Pavuro.Model;

/// <summary>
/// An object in the world's logic. It receives signals through the links that lead to it, and outputs signals through those that leave it.
/// This base class only receives signals, for example for lights; other kinds derive from it. An object acts at most once per frame, if its
/// input has changed or it has called <see cref="Wake"/>.
/// </summary>
public class InputSignalReceiver
{
    /// <summary>The runtime value with the current input, for joining players and copies.</summary>
    internal const string HotKey = "iH";

    /// <summary>Only exists while the object restarts.</summary>
    const string RestartingKey = "fresh";

    internal InputSignalReceiver? NextDue;

    /// <summary>Higher than the ranks of all objects from which it receives signals, because these must act first.</summary>
    internal int Rank;

    /// <summary>Whether it acts in this frame, whether in the next one, and whether its links must be counted first.</summary>
    internal bool IsDue, IsAwake, IsRelinked;

    /// <summary>The number of the last graph traversal that visited it.</summary>
    internal int SeenBy;

    int inputs, hotInputs;
    bool defaultInput, isRestarting;

    public QBWorldObject WorldObject { get; private set; } = null!;

    /// <summary>Whether it received a signal when it last acted.</summary>
    public bool CurrentlyIsHot { get; private set; }

    protected LogicObjectManager Logic { get; private set; } = null!;

    protected OutputSignalTransmitter Output { get; private set; } = null!;

    /// <summary>Also acts in the next frame, even if its input doesn't change.</summary>
    protected void Wake() => Logic.Wake(this);

    /// <param name="state">After a restart, the previous input counts as the opposite of the current one.</param>
    protected virtual void OnInputStateUpdate(LogicInputState state)
    {
    }

    /// <summary>Combines the signals of several links. By default, one signal is sufficient.</summary>
    protected virtual bool Combine(int hotInputs, int inputs) => hotInputs > 0;

    /// <summary>Called when the object is added or restarted, because its settings may have changed.</summary>
    protected virtual void ReadSettings()
    {
    }

    /// <summary>Restores the object's state.</summary>
    protected virtual void Load(DataDictionary values)
    {
    }

    /// <summary>Saves the object's state.</summary>
    protected internal virtual void Save(DataDictionary values)
    {
        values[HotKey] = ValueBox.Of(CurrentlyIsHot);
        if (isRestarting)
            values[RestartingKey] = true;
        else
            values.Remove(RestartingKey);
    }

    /// <summary>Resets the state for the start of a round.</summary>
    protected virtual void Restart()
    {
    }

    internal void Join(LogicObjectManager logic, QBWorldObject worldObject)
    {
        (Logic, WorldObject, Output, defaultInput) = (logic, worldObject, new(worldObject), worldObject.Kind.DefaultInput == true);
        var values = worldObject.RunTimeData;
        (CurrentlyIsHot, isRestarting) = (values.GetValueOrDefault(HotKey) is true, values.ContainsKey(RestartingKey));
        ReadSettings();
        Load(values);
        worldObject.InputSignalReceiver = this;
    }

    internal void Reset()
    {
        isRestarting = true;
        ReadSettings();
        Restart();
        Wake();
    }

    /// <summary>Updates the object's saved state.</summary>
    internal void Update(DataDictionary values)
    {
        Logic.Settle();
        Save(values);
    }

    /// <summary>Whether signals from this object can reach the other one.</summary>
    internal bool Reaches(InputSignalReceiver other) => Logic.Reaches(this, other);

    internal void OnSettingsChanged()
    {
        if (!WorldObject.Kind.GoesOnWithNewSettings)
            Logic.ResetChunk(WorldObject.Id);
    }

    internal void OnLinksChanged() => Logic.Relink(this);

    internal void CountInputs()
    {
        (inputs, hotInputs) = (0, 0);
        foreach (var link in WorldObject.Inputs)
        {
            (link.Source, link.Target) = (Logic.Find(link.OutputWOID), this);
            // Links without an existing source don't count.
            if (link.Source != null)
                Count(link, 1);
        }
    }

    /// <summary>Ignores a link that closes a loop.</summary>
    internal void Ignore(Link link)
    {
        Count(link, -1);
        link.Source = link.Target = null;
    }

    /// <summary>Called when the signal of a link to this object has changed.</summary>
    internal void UpdateSignal(bool isHot)
    {
        hotInputs += isHot ? 1 : -1;
        Logic.Call(this);
    }

    internal void ActNow()
    {
        bool isHot = inputs == 0 ? defaultInput : Combine(hotInputs, inputs);
        bool isChange = isRestarting || isHot != CurrentlyIsHot;
        (CurrentlyIsHot, isRestarting) = (isHot, false);
        OnInputStateUpdate((isHot, isChange) switch
        {
            (true, true) => LogicInputState.FromColdToHot,
            (true, false) => LogicInputState.Hot,
            (false, true) => LogicInputState.FromHotToCold,
            (false, false) => LogicInputState.Cold,
        });
        if (isChange)
            Logic.Tell(WorldObject);
    }

    void Count(Link link, int change)
    {
        inputs += change;
        if (link.IsSet)
            hotInputs += change;
    }
}
