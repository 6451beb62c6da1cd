namespace Pavuro.Model;

/// <summary>
/// What one object does in the world's logic: it gets signals by the links that lead to it, and gives signals by those that leave it. As it
/// stands, it only takes them, as a lamp does; kinds that do more derive from it. It acts when something about it has changed, or when it
/// asked for that, and then once in a frame.
/// </summary>
public class InputSignalReceiver
{
    /// <summary>The value that tells joiners and copies what the object gets.</summary>
    internal const string HotKey = "iH";

    /// <summary>Only there while the object starts afresh.</summary>
    const string FreshKey = "fresh";

    internal InputSignalReceiver? NextDue;

    /// <summary>Higher than that of all from which it gets signals: by the time it acts they have.</summary>
    internal int Rank;

    /// <summary>Whether it acts in this frame, in the next one, and whether its links have to be counted before.</summary>
    internal bool IsDue, IsAwake, IsRelinked;

    /// <summary>The number of the last walk that came by.</summary>
    internal int SeenBy;

    int inputs, hotInputs;
    bool defaultInput, startsAfresh;

    public QBWorldObject WorldObject { get; private set; } = null!;

    /// <summary>Whether it got a signal when it last acted.</summary>
    public bool CurrentlyIsHot { get; private set; }

    protected LogicObjectManager Logic { get; private set; } = null!;

    protected OutputSignalTransmitter Output { get; private set; } = null!;

    /// <summary>Acts in the next frame as well, whatever it gets.</summary>
    protected void Wake() => Logic.Wake(this);

    /// <param name="state">What starts afresh got the opposite before.</param>
    protected virtual void OnInputStateUpdate(LogicInputState state)
    {
    }

    /// <summary>Many links may lead to it: one signal is enough, unless it says otherwise.</summary>
    protected virtual bool Combine(int hotInputs, int inputs) => hotInputs > 0;

    /// <summary>Everything that hangs together starts afresh, or the object comes into the world: its settings may be new.</summary>
    protected virtual void ReadSettings()
    {
    }

    /// <summary>Takes the state in which the object was when its record was made.</summary>
    protected virtual void Load(DataDictionary values)
    {
    }

    /// <summary>Writes down the state in which the object is.</summary>
    protected internal virtual void Save(DataDictionary values)
    {
        values[HotKey] = ValueBox.Of(CurrentlyIsHot);
        if (startsAfresh)
            values[FreshKey] = true;
        else
            values.Remove(FreshKey);
    }

    /// <summary>As at the start of a round.</summary>
    protected virtual void Restart()
    {
    }

    internal void Join(LogicObjectManager logic, QBWorldObject worldObject)
    {
        (Logic, WorldObject, Output, defaultInput) = (logic, worldObject, new(worldObject), worldObject.Kind.DefaultInput == true);
        var values = worldObject.RunTimeData;
        (CurrentlyIsHot, startsAfresh) = (values.GetValueOrDefault(HotKey) is true, values.ContainsKey(FreshKey));
        ReadSettings();
        Load(values);
        worldObject.InputSignalReceiver = this;
    }

    internal void Reset()
    {
        startsAfresh = true;
        ReadSettings();
        Restart();
        Wake();
    }

    /// <summary>The object's values as they are now.</summary>
    internal void Update(DataDictionary values)
    {
        Logic.Settle();
        Save(values);
    }

    /// <summary>Whether its signals come to the other in the end.</summary>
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
            // Where no signals come from, none can be awaited.
            if (link.Source != null)
                Count(link, 1);
        }
    }

    /// <summary>The link closes a loop: no signal goes by it.</summary>
    internal void Ignore(Link link)
    {
        Count(link, -1);
        link.Source = link.Target = null;
    }

    /// <summary>One of its links has another signal.</summary>
    internal void UpdateSignal(bool isHot)
    {
        hotInputs += isHot ? 1 : -1;
        Logic.Call(this);
    }

    internal void ActNow()
    {
        bool isHot = inputs == 0 ? defaultInput : Combine(hotInputs, inputs);
        bool isChange = startsAfresh || isHot != CurrentlyIsHot;
        (CurrentlyIsHot, startsAfresh) = (isHot, false);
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
