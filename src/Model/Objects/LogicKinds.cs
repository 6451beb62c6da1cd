/*
 * Lists the kinds that take part in logic as data: which link ends they have, their input without
 * links, how their logic is created and which runtime values they start with.
 * ObjectKind.GetRuntimeVariables turns an entry into the values for one object: it adds
 * DefaultInput under the hot key, then copies RuntimeData and calls the entries that are rules,
 * such as As("startingValue") and Chance. Kinds that name no Logic here get a plain
 * InputSignalReceiver, which only receives signals.
 */
using static Pavuro.Model.Connectors;
using static Pavuro.Model.InteractionFlags;
using static Pavuro.Model.ObjectKind;
using static Pavuro.Model.WorldObjectType;
using Doc = Pavuro.Model.QBWorldObjectDocumentationType;

namespace Pavuro.Model;

/// <summary>What gives logic signals and makes new ones of them. Times are seconds in the settings, ms of logic time during play.</summary>
static class LogicKinds
{
    /// <summary>
    /// Placed is 0x2101, so Gate is 0x12101 and WithSettings is 0x1A101. Kinds without settings,
    /// such as Negate and RandomBox, use Gate. Battery sets no Interaction and therefore keeps the
    /// default Placed, without CanResetLogic.
    /// </summary>
    const InteractionFlags Gate = Placed | CanResetLogic, WithSettings = Gate | HasSettings;

    /// <summary>
    /// Logic is a lambda so that each call creates a new instance; a shared one would mix the state
    /// of different objects. Names given to SwitchLogic recur as keys in RuntimeData and Settings,
    /// as "a" and "beginActivated" do for the lever, so rename them together. The literals also fix
    /// the types: a cT that starts as the int -1 must stay an int. As also compares types: a
    /// counting cube with the int 12 stored as startingValue starts at 12, but with 12f stored, or
    /// nothing, it starts at the default 5.
    /// </summary>
    public static readonly ObjectKind[] All =
    [
        new(Battery) { Connectors = Output, DefaultInput = true, Logic = () => new BatteryLogic() },
        new(Negate) { Connectors = Input | Output, DefaultInput = false, Logic = () => new NegateLogic(), Interaction = Gate, Documentation = Doc.Negate },
        new(And) { Connectors = Input | Output, DefaultInput = false, Logic = () => new AndLogic(), Interaction = Gate, Documentation = Doc.And },
        new(ToggleBox)
        {
            Connectors = Input | Output, DefaultInput = false, Logic = () => new ToggleLogic(), Interaction = WithSettings, Documentation = Doc.ToggleBox,
            Settings = { { "once", false } }, RuntimeData = { ["toggled"] = false },
        },
        new(PulseBox)
        {
            Connectors = Input | Output, DefaultInput = true, Logic = () => new PulseLogic(), Interaction = WithSettings, Documentation = Doc.PulseBox,
            Settings = { { "intervalOn", 0.5f, 0.1f, 1000 }, { "intervalOff", 0.5f, 0.1f, 1000 } }, RuntimeData = { ["currentStartTime"] = 0 },
        },
        new(TimeTrigger)
        {
            // -1 while it doesn't run.
            Connectors = Input | Output, DefaultInput = false, Logic = () => new TimerLogic(), Interaction = WithSettings, Documentation = Doc.TimeTrigger,
            Settings = { { "time", 1f, 0, 1000 }, { "duration", 1f, 0.1f, 1000 } }, RuntimeData = { ["cT"] = -1 },
        },
        new(RandomBox)
        {
            Connectors = Input | Output, DefaultInput = false, Logic = () => new RandomLogic(), Interaction = Gate, Documentation = Doc.RandomBox,
            RuntimeData = { ["currentValue"] = 0, ["currentRandomValues"] = Chance },
        },
        new(CountingCube)
        {
            Connectors = Input | Output, DefaultInput = false, Logic = () => new CounterLogic(), Interaction = WithSettings, Documentation = Doc.CountingCube,
            Settings = { { "startingValue", 5, 1, 99 }, { "reset", true } }, RuntimeData = { ["currentValue"] = As("startingValue") },
        },
        new(ModelToggle)
        {
            Connectors = Input | Objects, DefaultInput = true, GoesOnWithNewSettings = true, Interaction = WithSettings, Documentation = Doc.ModelToggle,
            Settings = { { "showOutline", false } },
        },

        // What players set off. The server tells when.
        new(TriggerBox) { Connectors = Output, Interaction = Placed | HasSettings, Height = 1 },
        new(PressurePlate)
        {
            Connectors = Output, DefaultInput = true, GoesOnWithNewSettings = true, Logic = () => new SwitchLogic("triggerBoxState"),
            Height = 0.2f, Documentation = Doc.PressurePlate,
            Interaction = WithSettings | CanUseGameCoins | CanUseLevel | CanUseStars | CanUseTeam | CanUseGameRank,
            Settings = { { "hide", false } }, RuntimeData = { ["triggerBoxState"] = false },
        },
        new(TriggerCube)
        {
            Connectors = Output, DefaultInput = true, GoesOnWithNewSettings = true, Logic = () => new SwitchLogic("triggerBoxState"),
            Height = 1, Interaction = WithSettings | CanUseTeam, Documentation = Doc.TriggerCube,
            Settings = { { "scaleX", 2f, 0.5f, 20 }, { "scaleY", 2f, 0.5f, 20 }, { "scaleZ", 2f, 0.5f, 20 } }, RuntimeData = { ["triggerBoxState"] = false },
        },
        new(UseLever)
        {
            Connectors = Output, DefaultInput = true, Logic = () => new SwitchLogic("a", "beginActivated"), Documentation = Doc.Lever,
            Interaction = WithSettings | CanUseGameCoins | CanUseLevel | CanUseStars | CanUseGameRank,
            Settings = { { "beginActivated", false } }, RuntimeData = { ["a"] = As("beginActivated") },
        },
        new(ShootableButton)
        {
            Connectors = Output, DefaultInput = false, Logic = () => new ButtonLogic(), Height = 1, Interaction = WithSettings, Documentation = Doc.ShootableButton,
            Settings = { { "duration", 1f, 0.5f, 30 } }, RuntimeData = { ["cT"] = -1 },
        },
    ];
}
