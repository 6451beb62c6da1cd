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
    public void Subscribers_run_by_priority_and_then_in_their_order()
    {
        Add("last", POST_UPDATEBUCKET_20);
        Add("b");
        Add("first", PRE_UPDATEBUCKET_20);
        Add("c");
        AssertRun("first", "b", "c", "last");
    }

    [Fact]
    public void Who_comes_during_a_pass_runs_in_it_unless_its_turn_is_over()
    {
        bool added = false;
        Add("host", run: _ =>
        {
            if (added)
                return;
            added = true;
            Add("early", PRE_UPDATEBUCKET_20);
            Add("same");
            Add("late", POST_UPDATEBUCKET_10);
        });
        AssertRun("host", "same", "late");
        AssertRun("early", "host", "same", "late");
    }

    [Fact]
    public void One_removal_ends_all_subscriptions_and_the_next_in_the_row_waits_for_the_next_pass()
    {
        var leaving = Add("leaving", run: UpdateController.RemoveUpdateObject);
        Add("next");
        Add("other");
        UpdateController.AddUpdateObject(leaving, POST_UPDATEBUCKET_20);
        AssertRun("leaving", "other");
        AssertRun("next", "other");
    }

    [Fact]
    public void A_failure_costs_only_its_own_call()
    {
        var errors = new List<string>();
        void Collect(LogType type, string message, string stack) => errors.Add(message);
        Log.Received += Collect;
        Add("failing", run: _ => throw new InvalidOperationException("Broken"));
        Add("next");
        AssertRun("failing", "next");
        Log.Received -= Collect;
        Assert.StartsWith("Exception in UpdateControllerUpdate: System.InvalidOperationException: Broken", Assert.Single(errors));
    }

    [Theory]
    [InlineData(false, QBGameMode.Play, "always")]
    [InlineData(true, QBGameMode.Play, "always", "game", "both")]
    [InlineData(true, QBGameMode.Edit, "always", "editor", "both")]
    [InlineData(true, QBGameMode.CharacterEditor, "always")]
    public void Conditions_hold_subscribers_back(bool initialized, QBGameMode mode, params string[] expected)
    {
        QBGameControllerBase.IsInitialized = initialized;
        QBGameControllerBase.GameSessionData = new() { gameMode = mode };
        Add("always");
        Add("game", condition: INGAME);
        Add("editor", condition: EDITOR);
        Add("trying out", condition: EDITOR_PLAYMODE);
        Add("both", condition: INGAME | EDITOR);
        AssertRun(expected);
    }

    Subscriber Add(string name, UpdatePriority priority = UPDATEBUCKET_STANDARD, UpdateCondition condition = ALLWAYS,
        Action<Subscriber>? run = null)
    {
        var subscriber = new Subscriber(self =>
        {
            calls.Add(name);
            run?.Invoke(self);
        });
        UpdateController.AddUpdateObject(subscriber, priority, condition);
        return subscriber;
    }

    void AssertRun(params string[] expected)
    {
        calls.Clear();
        UpdateController.Update();
        Assert.Equal(expected, calls);
    }

    sealed class Subscriber(Action<Subscriber> run) : IUpdatecontrollerSubscriberUpdate
    {
        public void UpdateControllerUpdate() => run(this);
    }
}
