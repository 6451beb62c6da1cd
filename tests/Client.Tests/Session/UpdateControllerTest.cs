/*
 * Checks in which order, and under which conditions, the static `UpdateController` calls its
 * subscribers, also when they join, leave or throw during an update. `Add` registers a subscriber
 * that writes its name to `calls`, and `AssertRun` runs one update and compares the names.
 * Subscriptions and session state outlive a test instance, so `Dispose` ends the session state
 * after each test.
 */
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using static Pavuro.Foundation.UpdateCondition;
using static Pavuro.Foundation.UpdatePriority;

namespace Pavuro.Client.Tests.Session;

public sealed class UpdateControllerTest : IDisposable
{
    readonly List<string> calls = [];

    public void Dispose() => SessionState.End();

    [Fact]
    public void Subscribers_DifferentPriorities_RunInOrder()
    {
        Add("last", POST_UPDATEBUCKET_20);
        Add("b");
        Add("first", PRE_UPDATEBUCKET_20);
        Add("c");
        AssertRun("first", "b", "c", "last");
    }

    [Fact]
    public void Subscriber_AddedDuringUpdate_RunsUnlessItsTurnIsOver()
    {
        bool added = false;
        Add("host", run: _ =>
        {
            // "host" runs in both updates below but may add the others only once, or the second
            // list would hold duplicates.
            if (added)
                return;
            added = true;
            Add("early", PRE_UPDATEBUCKET_20);
            Add("same");
            Add("late", POST_UPDATEBUCKET_10);
        });
        // The turn of "early" was over when it was added, so it first runs in the second update.
        // "same" and "late" were still to come and run at once.
        AssertRun("host", "same", "late");
        AssertRun("early", "host", "same", "late");
    }

    [Fact]
    public void Subscriber_RemovedDuringUpdate_EndsAllItsSubscriptions()
    {
        var leaving = Add("leaving", run: UpdateController.RemoveUpdateObject);
        Add("next");
        Add("other");
        // A second subscription of the same object, in a later priority. It must vanish as well
        // when the object removes itself, so "leaving" appears only once.
        UpdateController.AddUpdateObject(leaving, POST_UPDATEBUCKET_20);
        // "next" follows the removed subscriber in the same priority, so it only runs in the next update.
        AssertRun("leaving", "other");
        AssertRun("next", "other");
    }

    [Fact]
    public void Subscriber_Throws_OthersStillRun()
    {
        var errors = new List<string>();
        void Collect(LogType type, string message, string stack) => errors.Add(message);
        Log.Received += Collect;
        Add("failing", run: _ => throw new InvalidOperationException("Broken"));
        Add("next");
        AssertRun("failing", "next");
        Log.Received -= Collect;
        // The exception is logged once instead of leaving `Update`, which is why "next" still ran.
        Assert.StartsWith("Exception in UpdateControllerUpdate: System.InvalidOperationException: Broken", Assert.Single(errors));
    }

    [Theory]
    [InlineData(false, QBGameMode.Play, "always")]
    [InlineData(true, QBGameMode.Play, "always", "game", "both")]
    [InlineData(true, QBGameMode.Edit, "always", "editor", "both")]
    [InlineData(true, QBGameMode.CharacterEditor, "always")]
    public void Subscribers_DifferentConditions_OnlyRunWhenFulfilled(bool initialized, QBGameMode mode, params string[] expected)
    {
        QBGameControllerBase.IsInitialized = initialized;
        QBGameControllerBase.GameSessionData = new() { gameMode = mode };
        Add("always");
        Add("game", condition: INGAME);
        Add("editor", condition: EDITOR);
        Add("trying out", condition: EDITOR_PLAYMODE);
        // Combined flags mean that either condition is enough: "both" runs in play and in edit
        // mode, but not before initialization.
        Add("both", condition: INGAME | EDITOR);
        AssertRun(expected);
    }

    Subscriber Add(string name, UpdatePriority priority = UPDATEBUCKET_STANDARD, UpdateCondition condition = ALLWAYS,
        Action<Subscriber>? run = null)
    {
        var subscriber = new Subscriber(self =>
        {
            // The name is recorded before `run` is invoked, so a subscriber that throws or removes
            // itself still counts as called.
            calls.Add(name);
            run?.Invoke(self);
        });
        UpdateController.AddUpdateObject(subscriber, priority, condition);
        return subscriber;
    }

    void AssertRun(params string[] expected)
    {
        // Clears the names of the previous update, so each call checks exactly one update.
        calls.Clear();
        UpdateController.Update();
        Assert.Equal(expected, calls);
    }

    sealed class Subscriber(Action<Subscriber> run) : IUpdatecontrollerSubscriberUpdate
    {
        public void UpdateControllerUpdate() => run(this);
    }
}
