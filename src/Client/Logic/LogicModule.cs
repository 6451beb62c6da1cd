/*
 * Connects the server's logic messages to the session's world, logic manager and logic clock.
 * Register maps messages to handlers, and OnSetup creates the manager and the clock around it,
 * which must exist before a handler or OnRound asks for them. Link changes and chunk resets go
 * straight to the manager, while steps, fast-forwards and firing changes go through the clock. In
 * edit mode, OnEntered also creates the lines that LateUpdate refreshes.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Handles everything that builders can link: signals, triggers, effects and movers.</summary>
public sealed class LogicModule : GameModule
{
    /// <summary>
    /// Both stay null outside edit mode, so LateUpdate then does nothing.
    /// </summary>
    LinkLines<Link>? links;
    LinkLines<ObjectLink>? objectLinks;

    public override void Register(MessageDispatcher messages)
    {
        messages.On<LinkAdded>(OnLinkAdded);
        messages.On<LinkRemoved>(OnLinkRemoved);
        messages.On<ObjectLinkAdded>(link =>
            Game.World.AddObjectLink(new() { Id = link.Link, ObjectConnectorWOID = link.Connector, ObjectWOID = link.Object }));
        messages.On<ObjectLinkRemoved>(link =>
        {
            Log.Info("Remove objectLink!");
            Game.World.RemoveObjectLink(link.Link);
        });
        messages.On<LogicChunkReset>(chunk => Game.LogicObjectManager.ResetChunk(chunk.Object));

        messages.On<LogicFrame>(_ => Game.LogicClock.Step());
        messages.On<LogicFastForwardImmediate>(goal => Game.LogicClock.FastForwardImmediately(goal.Time));
        messages.On<LogicFastForward>(goal =>
        {
            Log.Info("Fast forward");
            Game.LogicClock.FastForward(goal.Time);
        });
        // Queued under the server's logic time instead of applied on arrival. The object is looked
        // up by id only when the queued action runs, because it may be gone by then.
        messages.On<FiringStateChanged>(change =>
            Game.LogicClock.EnqueueLogicEvent(change.Time, () => ChangeFiringState(change.Object, change.Fires)));

        // Entering and leaving are only checked here. The two stay messages are what reach the
        // volume's Enter and Exit.
        messages.On<TriggerBoxEntered>(visit => CheckTriggerBox(visit.Object, "OnTriggerBoxEnterEvent"));
        messages.On<TriggerBoxExited>(visit => CheckTriggerBox(visit.Object, "OnTriggerBoxExitEvent"));
        messages.On<TriggerBoxStayBegun>(stay => FindTriggerBox(stay.Object, "OnTriggerBoxStayBegin")?.Enter(stay.Actor));
        messages.On<TriggerBoxStayEnded>(stay => FindTriggerBox(stay.Object, "OnTriggerBoxStayEnd")?.Exit());
    }

    public override void OnJoined(JoinAnswer answer)
    {
        // Creates the controller, which starts its clock.
        Game.Get<MoveableController>();
        // Does nothing while there is no game or no logic manager.
        Game.WorldObjectClientManager.Removed += id => QBGameControllerBase.GameOrNull?.Find<LogicObjectManager>()?.Remove(id);
    }

    public override void OnSetup(ModeSetup setup)
    {
        // Each frame adds 100 ms, so a start off that grid stays off it: 1250 leads to 1350, then
        // 1450. It is only reported, and setup goes on with the given time.
        if (setup.LogicTime % LogicObjectManager.FrameMilliseconds != 0)
            Log.Error("stepTimestamp is not correctly incremented");
        var logic = new LogicObjectManager(setup.LogicTime, Log.Exception);
        Game.Set(logic);
        // Wraps the same manager that was just stored, so that link changes and clock steps act on
        // one state.
        Game.Set(new LogicObjectManagerClientWrapper(logic));
    }

    public override void Update() => Game.Find<LogicObjectManagerClientWrapper>()?.Update();

    public override void OnEntered()
    {
        if (QBGameControllerBase.GameMode != QBGameMode.Edit)
            return;
        links = new(() => Game.World.Links, LinkObjectScript.EndsOf, link =>
        {
            // LinkLines draws the line as soon as this returns, and its color depends on Link, so
            // Link is set here.
            var line = TemplatePool.Instance.LinkObject.Object.Copy().Get<LinkObjectScript>()!;
            line.Link = link;
            return line;
        });
        // These lines need only the id and the ends, which LinkLines sets itself, so the link is
        // ignored.
        objectLinks = new(() => Game.World.ObjectLinks, ObjectLinkObjectScript.EndsOf,
            _ => TemplatePool.Instance.ObjectLinkObject.Object.Copy().Get<ObjectLinkObjectScript>()!);
    }

    public override void LateUpdate()
    {
        links?.Update();
        objectLinks?.Update();
    }

    public override void OnRound(QBGameStateType state)
    {
        if (state == QBGameStateType.Round)
            Game.LogicClock.Reset();
    }

    /// <summary>
    /// Quitting can come before setup, when there is no manager to clear.
    /// </summary>
    public override void OnQuit() => QBGameControllerBase.GameOrNull?.Find<LogicObjectManager>()?.Clear();

    static void OnLinkAdded(LinkAdded added)
    {
        var link = new Link { Id = added.Link, OutputWOID = added.Output, InputWOID = added.Input };
        Game.World.AddLink(link);
        Game.LogicObjectManager.OnLinkAdded(link);
    }

    static void OnLinkRemoved(LinkRemoved removed)
    {
        // An id that yields no link is skipped, so the logic hears only of links that the world
        // held.
        if (Game.World.RemoveLink(removed.Link) is { } link)
            Game.LogicObjectManager.OnLinkRemoved(link);
    }

    static void ChangeFiringState(int id, bool fires)
    {
        var wo = Game.WorldObjectClientManager.GetWorldObjectClient(id);
        if (wo?.InputSignalReceiver is not PlayerInputLogic input)
        {
            Log.Error($"World object {id} can't output signals: it doesn't exist or is of another kind");
            return;
        }
        // Compared before SetFiring overwrites the old state. If the object already fires and the
        // server sends true again, nothing has changed, and a player input is told that its use
        // was rejected.
        bool isSame = input.IsFiring == fires;
        input.SetFiring(fires);
        (wo as IIsLogicObjectFiringEventHandler)?.OnIsFiringChanged(fires);
        if (isSame)
            (wo as PlayerInputObject)?.OnUseRejected();
    }

    /// <summary>Only reports errors. Logic depends on whether a volume is occupied, not on single visits.</summary>
    static void CheckTriggerBox(int id, string message)
    {
        if (Game.WorldObjectClientManager.GetWorldObjectClient(id) is not { } wo)
            Log.Error($"{message} received, but worldObjectID: {id} does not exist");
        else if (wo.WorldObjectType != WorldObjectType.TriggerBox)
            Log.Error($"{message} received, but worldObjectID: {id} is not a triggerbox or a togglebox");
    }

    /// <summary>
    /// Logs and returns null for a missing or unsuitable object, so callers skip it with a null
    /// check.
    /// </summary>
    static ITriggerBoxEventsHandler? FindTriggerBox(int id, string message)
    {
        var wo = Game.WorldObjectClientManager.GetWorldObjectClient(id);
        if (wo is ITriggerBoxEventsHandler triggerBox)
            return triggerBox;
        Log.Error($"{message} received, but worldObjectID: {id} {(wo is null ? "does not exist" : "is not a triggerbox or a togglebox")}");
        return null;
    }
}
