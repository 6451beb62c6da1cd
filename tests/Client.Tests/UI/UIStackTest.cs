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
        SceneObject[] windows = [Push("Bottom", group: UIGroupFlags.StackBottom), Push("Main", group: UIGroupFlags.MainUI), Push("Question")];
        Push("Shop", UIPushOption.HideAll);
        Assert.DoesNotContain(windows, window => window.IsActive);
        Stack.Pop();
        Assert.All(windows, window => Assert.True(window.IsActive));
        Push("Editor", UIPushOption.HideAllExceptStackBottom);
        Assert.Equal([true, false, false], windows.Select(window => window.IsActive));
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

    /// <summary>What covers the world needs the pointer; a list that is shown while a key is held doesn't.</summary>
    [Theory]
    [InlineData(UIPushOption.None, false, false)]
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
        var popup = window.Add(new ConfirmationPopup());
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
        popup.OkButton!.Click();
        popup.OkButton.Click();
        Assert.Equal([true], answers);
        Ask();
        Stack.Push(new Panel("Over it").Copy(), UIPushOption.None, null, UIGroupFlags.Popup);
        Press(Key.Escape);
        BackButtonManager.Update();
        Assert.Equal([true, false], answers);
        Assert.Empty(Stack.Names);

        ConfirmationPopup Ask()
        {
            var (yes, no) = (Buttons.Confirm("Yes"), Buttons.Cancel("No"));
            var popup = new ConfirmationPopup { Text = new Label(), Header = new Label(), OkButton = yes, CancelButton = no };
            var window = new Panel("Question") { Components = { popup, new BackButtonHandler { InvokedButton = no } }, Children = { popup.Text.Object, popup.Header.Object, yes, no } }.Copy();
            window.Get<ConfirmationPopup>()!.Initialize("Sure?", (answer, question) =>
            {
                answers.Add(answer);
                question.Pop();
            }, "");
            Stack.Push(window, UIPushOption.Blocking | UIPushOption.SuppressInput, null, UIGroupFlags.Popup);
            Pass();
            return window.Get<ConfirmationPopup>()!;
        }
    }
}
