using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.UI;

public sealed class UIStackTest : ScreenFixture
{
    [Fact]
    public void Nothing_is_seen_before_the_player_is_there()
    {
        SceneObject[] windows = [Push("Bottom", group: UIGroupFlags.StackBottom), Push("Shop", UIPushOption.HideAll), Push("Question")];
        Assert.DoesNotContain(windows, window => window.IsActive);
        Stack.SetStackReady();
        Assert.Equal([false, true, true], windows.Select(window => window.IsActive));
    }

    [Fact]
    public void Windows_hide_those_behind_them_until_they_leave()
    {
        Stack.SetStackReady();
        SceneObject[] windows = [Push("Bottom", group: UIGroupFlags.StackBottom), Push("Main", group: UIGroupFlags.MainUI),
            Push("Question")];
        Push("Shop", UIPushOption.HideAll);
        Assert.DoesNotContain(windows, window => window.IsActive);
        Stack.Pop();
        Assert.All(windows, window => Assert.True(window.IsActive));
        Push("Editor", UIPushOption.HideAllExceptStackBottom);
        Assert.Equal([true, false, false], windows.Select(window => window.IsActive));
        Push("Shop", UIPushOption.HideAll);
        Stack.Pop();
        Assert.Equal([true, false, false], windows.Select(window => window.IsActive));
    }

    /// <summary>A greeting, for example, goes with the display to which it belongs.</summary>
    [Fact]
    public void Who_is_hidden_may_take_windows_of_his_own_away()
    {
        Stack.SetStackReady();
        SceneObject[] windows = [Push("Bottom", group: UIGroupFlags.StackBottom), Push("Main", group: UIGroupFlags.MainUI)];
        var greeting = Push("Greeting");
        windows[1].Add(new Host { Leaves = () => Stack.Close(greeting) });
        Push("Shop", UIPushOption.HideAll);
        Assert.Equal(["Bottom", "Main", "Shop"], Stack.Names);
        Assert.DoesNotContain(windows, window => window.IsActive);
    }

    [Fact]
    public void The_darkness_lies_below_the_frontmost_window_that_wants_it()
    {
        Stack.SetStackReady();
        var lower = Push("Lower", UIPushOption.Blocking);
        var upper = Push("Upper", UIPushOption.InvisibleBlocker | UIPushOption.SuppressInput);
        var plain = Push("Plain");
        Pass(20);
        Assert.True(Blocker.Object.SiblingIndex == upper.SiblingIndex - 1 && Blocker.CatchesPointer);
        Assert.Equal(0, Blocker.Color.A);
        Assert.Equal([true, false, false], new[] { lower, upper, plain }.Select(Stack.IsUIElementBlocked));
        Assert.True(Silence.Enabled);

        Assert.True(Stack.PopToStackElement(lower));
        Pass(20);
        Assert.Equal(lower.SiblingIndex - 1, Blocker.Object.SiblingIndex);
        Assert.Equal(0.6f, Blocker.Color.A);
        Assert.False(Silence.Enabled);
        Stack.Pop();
        Assert.False(Blocker.CatchesPointer);
        Pass(20);
        Assert.False(Blocker.Object.IsActive);
    }

    /// <summary>It is named by anything that lies in it.</summary>
    [Fact]
    public void A_window_leaves_from_the_middle_and_all_others_are_as_if_it_had_never_been()
    {
        Stack.SetStackReady();
        int left = 0;
        var below = Push("Below", UIPushOption.Blocking);
        var hiding = Push("Hiding", UIPushOption.HideAll | UIPushOption.InvisibleBlocker | UIPushOption.SuppressInput, onPop: () => left++);
        var button = SceneObject.Create("Button", hiding);
        var above = Push("Above");
        Pass(20);
        Assert.Equal((false, true, 0f), (below.IsActive, Silence.Enabled, Blocker.Color.A));
        Stack.Close(button);
        Stack.Close(hiding);
        Pass(20);
        Assert.Equal(["Below", "Above"], Stack.Names);
        Assert.Equal((1, true, true, false), (left, below.IsActive, above.IsActive, Silence.Enabled));
        Assert.Equal((0.6f, below.SiblingIndex - 1), (Blocker.Color.A, Blocker.Object.SiblingIndex));
        Stack.Close(below);
        Assert.Equal((false, false), (Stack.TakesPointer, Blocker.CatchesPointer));
        // What lies under one that hides stays hidden, with its darkness, whoever else leaves.
        Push("Question", UIPushOption.Blocking);
        Push("Front", UIPushOption.HideAll);
        var shop = Push("Shop", UIPushOption.HideAll);
        Push("Hint");
        Stack.Close(shop);
        Assert.Equal((false, false), (above.IsActive, Blocker.CatchesPointer));
        Stack.Close(null);
        Assert.Equal(["Above", "Question", "Front", "Hint"], Stack.Names);
        Assert.Empty(TakeErrors());
    }

    [Fact]
    public void What_was_opened_out_of_a_window_leaves_with_it_and_nothing_else_does()
    {
        Stack.SetStackReady();
        var left = new List<string>();
        var shop = Push("Shop");
        var details = Open("Details", SceneObject.Create("Slot", shop));
        Push("Message");
        Open("Purchase", details);
        Open("Help", Screen);
        Stack.Close(shop);
        Assert.Equal(["Purchase", "Details"], left);
        Assert.Equal(["Message", "Help"], Stack.Names);

        SceneObject Open(string name, SceneObject opener)
        {
            var window = new Panel(name).Copy();
            Stack.Push(window, UIPushOption.None, () => left.Add(name), UIGroupFlags.Default, opener);
            return window;
        }
    }

    [Fact]
    public void Groups_leave_together_also_when_one_takes_others_along()
    {
        Stack.SetStackReady();
        var left = new List<string>();
        int changes = 0;
        Push("Main", group: UIGroupFlags.MainUI);
        Push("First", group: UIGroupFlags.Popup, onPop: () => left.Add("First"));
        Push("Shop", group: UIGroupFlags.InventoryUI);
        Push("Second", group: UIGroupFlags.Popup, onPop: () => left.Add("Second"));
        Push("Third", group: UIGroupFlags.Popup, onPop: () =>
        {
            left.Add("Third");
            Stack.Pop();
        });
        Stack.OnStackChanged += () => changes++;
        Stack.PopGroups(UIGroupFlags.Popup);
        Assert.Equal(["Third", "Second", "First"], left);
        Assert.Equal(["Main", "Shop"], Stack.Names);
        Stack.PopToGroup(UIGroupFlags.MainUI);
        Stack.PopToGroup(UIGroupFlags.MainUI);
        Assert.Equal(["Main"], Stack.Names);
        Assert.Equal(3, changes);
        Assert.Empty(TakeErrors());
    }

    [Fact]
    public void What_can_not_be_done_changes_nothing()
    {
        Stack.SetStackReady();
        var window = Push("Window");
        Push("Nobody", group: UIGroupFlags.None);
        Stack.Push(window, UIPushOption.HideAll, null, UIGroupFlags.Default);
        Stack.PopToGroup(UIGroupFlags.Popup);
        Assert.False(Stack.PopToStackElement(Screen));
        Assert.False(Stack.IsUIElementBlocked(Screen));
        Assert.Equal(["Window"], Stack.Names);
        Assert.True(window.IsActive);
        Assert.Equal(5, TakeErrors().Length);
    }

    /// <summary>What covers the world needs the pointer; a list that is shown while a key is held doesn't, nor do other tools.</summary>
    [Theory]
    [InlineData(UIPushOption.None, false, false)]
    [InlineData(UIPushOption.HideAllExceptStackBottom, false, false)]
    [InlineData(UIPushOption.HideAll, true, false)]
    [InlineData(UIPushOption.Blocking, true, true)]
    [InlineData(UIPushOption.InvisibleBlocker, true, true)]
    public void Windows_take_the_keys_that_they_need(UIPushOption option, bool inGame, bool shortcuts)
    {
        Stack.SetStackReady();
        Push("Window", option);
        Push("Over it");
        Pass();
        Assert.Equal((inGame, shortcuts), (QBInputWrapper.IsInGameInputSuppressed, QBInputWrapper.IsShortcutKeysSuppressed));
        Assert.Equal(inGame, Stack.TakesPointer);
    }

    [Fact]
    public void A_window_that_leaves_acts_no_more_and_is_gone_in_a_moment()
    {
        Stack.SetStackReady();
        var window = Push("Window", UIPushOption.Blocking);
        var popup = window.Add(new ConfirmationPopup { Text = new(), Header = new(), OkButton = new(), CancelButton = new() });
        Pass(20);
        Stack.Pop();
        Pass();
        Assert.True(popup == null);
        Assert.True(window.IsActive);
        Assert.NotEqual(window, Interface.Pick(new(Engine.Screen.Width / 2, Engine.Screen.Height / 2)));
        Pass(20);
        Assert.True(window == null);
    }

    [Fact]
    public void A_question_is_answered_once_by_its_buttons_or_the_back_key()
    {
        Stack.SetStackReady();
        var answers = new List<bool>();
        var popup = Ask();
        popup.OkButton.Click();
        popup.OkButton.Click();
        Assert.Equal([true], answers);
        Ask();
        Stack.Push(new Panel("Over it").Copy(), UIPushOption.None, null, UIGroupFlags.Popup);
        Press(Key.Escape);
        BackButtonManager.Update();
        Assert.Equal([true, false], answers);
        Assert.Equal(["Over it"], Stack.Names);

        ConfirmationPopup Ask() => this.Ask("Question", UIPushOption.Blocking | UIPushOption.SuppressInput, answers.Add);
    }

    [Fact]
    public void The_back_key_is_for_the_window_in_front_and_for_none_that_a_click_would_not_reach()
    {
        Stack.SetStackReady();
        var answered = new List<string>();
        Ask("Menu", UIPushOption.None, _ => answered.Add("Menu"));
        var hiding = Push("Hiding", UIPushOption.HideAll);
        Ask("Question", UIPushOption.None, _ => answered.Add("Question"));
        // The menu comes back, behind the question.
        Stack.Close(hiding);
        Pass();
        GoBack();
        Assert.Equal(["Question"], answered);
        var waiting = Push("Please wait", UIPushOption.InvisibleBlocker);
        GoBack();
        Assert.Single(answered);
        Stack.Close(waiting);
        GoBack();
        Assert.Equal(["Question", "Menu"], answered);
        var cancel = Ask("Without a way back", UIPushOption.None, _ => answered.Add("Without a way back")).CancelButton;
        cancel.Object.SetActive(false);
        Pass();
        GoBack();
        Assert.Equal(2, answered.Count);
        // So the key may do something else, such as open the menu.
        Assert.False(BackButtonManager.IsTaken);
        cancel.Object.SetActive(true);
        Assert.True(BackButtonManager.IsTaken);
        GoBack();
        Assert.Equal(3, answered.Count);
        Assert.Empty(TakeErrors());

        static void GoBack()
        {
            Press(Key.Escape);
            BackButtonManager.Update();
            Release(Key.Escape);
        }
    }

    [Fact]
    public void A_line_is_covered_by_the_windows_that_show_something_where_it_lies()
    {
        Stack.SetStackReady();
        var screen = new Box("Screen") { Anchor = Anchor.Fill,
            Children = { new Panel("Line") { Anchor = Anchor.Top, Size = new(400, 60) } } }.Copy();
        Stack.Push(screen, UIPushOption.None, null, UIGroupFlags.MainUI);
        var line = screen.Find("Line")!;
        Open(Anchor.Bottom);
        Assert.Null(Stack.FindCover(line));
        var menu = Open(Anchor.Top);
        Assert.Equal(menu, Stack.FindCover(line));
        Stack.Close(menu);
        Assert.Null(Stack.FindCover(line));

        SceneObject Open(Anchor anchor)
        {
            // The screen that holds it reaches everywhere, but shows nothing there.
            var window = new Box("Window") { Anchor = Anchor.Fill,
                Children = { new Panel("Menu") { Anchor = anchor, Size = new(300, 200) } } }.Copy();
            Stack.Push(window, UIPushOption.None, null, UIGroupFlags.SceneObjectUI);
            Pass();
            return window;
        }
    }

    /// <summary>Escape says no.</summary>
    ConfirmationPopup Ask(string name, UIPushOption option, Action<bool> answered)
    {
        var (yes, no) = (Buttons.Confirm("Yes"), Buttons.Cancel("No"));
        var popup = new ConfirmationPopup { Text = new Label(), Header = new Label(), OkButton = yes, CancelButton = no };
        var window = new Panel(name) { Components = { popup, new BackButtonHandler { InvokedButton = no } },
            Children = { popup.Text.Object, popup.Header.Object, yes, no } }.Copy();
        window.Get<ConfirmationPopup>()!.Initialize("Sure?", (answer, question) =>
        {
            answered(answer);
            question.Pop();
        }, "");
        Stack.Push(window, option, null, UIGroupFlags.Popup);
        Pass();
        return window.Get<ConfirmationPopup>()!;
    }

    sealed class Host : Component
    {
        internal Action? Leaves { get; init; }

        protected internal override void OnDisable() => Leaves?.Invoke();
    }
}
