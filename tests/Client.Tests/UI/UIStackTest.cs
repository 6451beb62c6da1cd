/*
 * Checks the rules of the window stack: which windows are visible, where the blocker lies, which
 * input is held back, what the back key answers and which windows close together. The tests call
 * SetStackReady, since windows stay hidden before it, then open windows with Push or Ask and
 * compare names, activity and sibling order. Passing 20 frames lets fades finish, and checks
 * without it concern effects that must be immediate. The screen, stack and blocker come new from
 * ScreenFixture for each test.
 */
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.UI;

public sealed class UIStackTest : ScreenFixture
{
    [Fact]
    public void Window_PlayerNotInWorld_IsHidden()
    {
        SceneObject[] windows = [Push("Bottom", group: UIGroupFlags.StackBottom), Push("Shop", UIPushOption.HideAll), Push("Question")];
        Assert.DoesNotContain(windows, window => window.IsActive);
        Stack.SetStackReady();
        // The shop hides what lies behind it, even the group at the bottom. The question was
        // opened later, lies in front of it and is shown.
        Assert.Equal([false, true, true], windows.Select(window => window.IsActive));
    }

    [Fact]
    public void HidingWindow_Closed_ShowsWindowsBehind()
    {
        Stack.SetStackReady();
        SceneObject[] windows = [Push("Bottom", group: UIGroupFlags.StackBottom), Push("Main", group: UIGroupFlags.MainUI),
            Push("Question")];
        Push("Shop", UIPushOption.HideAll);
        Assert.DoesNotContain(windows, window => window.IsActive);
        Stack.Pop();
        Assert.All(windows, window => Assert.True(window.IsActive));
        // This option spares the group StackBottom, so "Bottom" stays visible while the main
        // window and the question disappear.
        Push("Editor", UIPushOption.HideAllExceptStackBottom);
        Assert.Equal([true, false, false], windows.Select(window => window.IsActive));
        Push("Shop", UIPushOption.HideAll);
        Stack.Pop();
        // Closing the shop must bring back the state the editor had left, not show all windows.
        Assert.Equal([true, false, false], windows.Select(window => window.IsActive));
    }

    /// <summary>For example, a greeting is closed together with the screen that opened it.</summary>
    [Fact]
    public void HiddenWindow_ClosesAnother_RemovesIt()
    {
        Stack.SetStackReady();
        SceneObject[] windows = [Push("Bottom", group: UIGroupFlags.StackBottom), Push("Main", group: UIGroupFlags.MainUI)];
        var greeting = Push("Greeting");
        // Hiding the main window triggers OnDisable, which closes the greeting while the stack is
        // still busy pushing the shop. The push must survive this change of its own list.
        windows[1].Add(new Host { Leaves = () => Stack.Close(greeting) });
        Push("Shop", UIPushOption.HideAll);
        Assert.Equal(["Bottom", "Main", "Shop"], Stack.Names);
        Assert.DoesNotContain(windows, window => window.IsActive);
    }

    [Fact]
    public void Blocker_SeveralBlockingWindows_IsBehindTheFrontmost()
    {
        Stack.SetStackReady();
        var lower = Push("Lower", UIPushOption.Blocking);
        var upper = Push("Upper", UIPushOption.InvisibleBlocker | UIPushOption.SuppressInput);
        var plain = Push("Plain");
        Pass(20);
        // There is one blocker for all windows, moved directly behind the frontmost window that
        // asks for it. "Plain" does not ask, so it is passed over. The blocker takes the pointer
        // even when it is invisible.
        Assert.True(Blocker.Object.SiblingIndex == upper.SiblingIndex - 1 && Blocker.ReceivesPointer);
        Assert.Equal(0, Blocker.Color.A);
        // Just the lower window lies behind the blocker. The upper one and what is in front of it
        // can be used.
        Assert.Equal([true, false, false], new[] { lower, upper, plain }.Select(Stack.IsUIElementBlocked));
        Assert.True(Silence.Enabled);

        // Closes the windows in front of the given one, which itself stays. With "Upper" gone, its
        // suppression of input ends and the blocker returns to "Lower".
        Assert.True(Stack.PopToStackElement(lower));
        Pass(20);
        Assert.Equal(lower.SiblingIndex - 1, Blocker.Object.SiblingIndex);
        // The blocker regains the alpha that ScreenFixture gave it, although it had faded to 0 in
        // between.
        Assert.Equal(0.6f, Blocker.Color.A);
        Assert.False(Silence.Enabled);
        Stack.Pop();
        // The pointer is released at once, while the object stays until the darkness has faded
        // out.
        Assert.False(Blocker.ReceivesPointer);
        Pass(20);
        Assert.False(Blocker.Object.IsActive);
    }

    /// <summary>Purchases usually take so short that another darkness would look like a flash.</summary>
    [Fact]
    public void Blocker_PleaseWaitOverDialog_StaysBehindDialog()
    {
        Stack.SetStackReady();
        var dialog = Push("Dialog", UIPushOption.Blocking);
        Pass(20);
        var waiting = Push("Please wait", UIPushOption.InvisibleBlocker | UIPushOption.CoversScreen);
        // CoversScreen makes the difference to an ordinary invisible blocker, which would move
        // forward and fade to 0. No frames pass before the check, so not even a brief change is
        // allowed, yet the dialog already counts as blocked.
        Assert.Equal((dialog.SiblingIndex - 1, 0.6f), (Blocker.Object.SiblingIndex, Blocker.Color.A));
        Assert.True(Stack.IsUIElementBlocked(dialog));
        Stack.Close(waiting);
        Assert.Equal((dialog.SiblingIndex - 1, 0.6f), (Blocker.Object.SiblingIndex, Blocker.Color.A));
    }

    /// <summary>Any object inside a window can be used to close it.</summary>
    [Fact]
    public void Window_ClosedInMiddle_RestoresAllOthers()
    {
        Stack.SetStackReady();
        int left = 0;
        var below = Push("Below", UIPushOption.Blocking);
        var hiding = Push("Hiding", UIPushOption.HideAll | UIPushOption.InvisibleBlocker | UIPushOption.SuppressInput, onPop: () => left++);
        var button = SceneObject.Create("Button", hiding);
        var above = Push("Above");
        Pass(20);
        // The blocker now belongs to the hiding window, which wants it invisible, so its alpha is
        // 0 although "Below" had darkened the screen.
        Assert.Equal((false, true, 0f), (below.IsActive, Silence.Enabled, Blocker.Color.A));
        // The button lies inside the hiding window, so the stack closes the window that contains
        // it. Closing that window a second time must do nothing, which the single call of onPop
        // and the empty error list confirm.
        Stack.Close(button);
        Stack.Close(hiding);
        Pass(20);
        Assert.Equal(["Below", "Above"], Stack.Names);
        Assert.Equal((1, true, true, false), (left, below.IsActive, above.IsActive, Silence.Enabled));
        Assert.Equal((0.6f, below.SiblingIndex - 1), (Blocker.Color.A, Blocker.Object.SiblingIndex));
        Stack.Close(below);
        // "Above" was opened without options, so nothing needs the pointer any more.
        Assert.Equal((false, false), (Stack.TakesPointer, Blocker.ReceivesPointer));
        // Windows behind a hiding one stay hidden, including their blocker, when others are closed.
        Push("Question", UIPushOption.Blocking);
        Push("Front", UIPushOption.HideAll);
        var shop = Push("Shop", UIPushOption.HideAll);
        Push("Hint");
        // "Front" still hides what lies behind it after the shop has gone, so "Above" and the
        // question with its blocker must not reappear.
        Stack.Close(shop);
        Assert.Equal((false, false), (above.IsActive, Blocker.ReceivesPointer));
        // Null is accepted and changes nothing, without an error.
        Stack.Close(null);
        Assert.Equal(["Above", "Question", "Front", "Hint"], Stack.Names);
        Assert.Empty(TakeErrors());
    }

    [Fact]
    public void Window_OpenerClosed_IsClosedToo()
    {
        Stack.SetStackReady();
        var left = new List<string>();
        var shop = Push("Shop");
        // The opener is an object inside the shop, so the details belong to the shop's window. The
        // purchase in turn belongs to the details and is reached through them.
        var details = Open("Details", SceneObject.Create("Slot", shop));
        Push("Message");
        Open("Purchase", details);
        // The screen itself lies in no window, so closing the shop does not affect the help.
        Open("Help", Screen);
        Stack.Close(shop);
        // Dependent windows close before their openers, the last one first. The shop is missing
        // here because it was pushed without a callback.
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
    public void WindowGroup_CallbackClosesAnother_ClosesAll()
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
            // "Third" has already left the stack when its callback runs, so this closes "Second".
            // PopGroups must then neither close "Second" again nor miss "First".
            Stack.Pop();
        });
        Stack.OnStackChanged += () => changes++;
        Stack.PopGroups(UIGroupFlags.Popup);
        Assert.Equal(["Third", "Second", "First"], left);
        Assert.Equal(["Main", "Shop"], Stack.Names);
        Stack.PopToGroup(UIGroupFlags.MainUI);
        // The main window is already in front, so the repeated call closes nothing and is no
        // error.
        Stack.PopToGroup(UIGroupFlags.MainUI);
        Assert.Equal(["Main"], Stack.Names);
        // Four windows were closed but three changes reported, so listeners are not called once
        // per window.
        Assert.Equal(3, changes);
        Assert.Empty(TakeErrors());
    }

    [Fact]
    public void Stack_InvalidOperation_ChangesNothing()
    {
        Stack.SetStackReady();
        var window = Push("Window");
        Push("Nobody", group: UIGroupFlags.None);
        // The window is already on the stack. The push is refused, and its option to hide others
        // must not take effect either.
        Stack.Push(window, UIPushOption.HideAll, null, UIGroupFlags.Default);
        Stack.PopToGroup(UIGroupFlags.Popup);
        Assert.False(Stack.PopToStackElement(Screen));
        Assert.False(Stack.IsUIElementBlocked(Screen));
        Assert.Equal(["Window"], Stack.Names);
        Assert.True(window.IsActive);
        // Five operations above are invalid: a window without a group, a window pushed twice, a
        // group that is not open, and two questions about an object that is in no window. Each is
        // reported instead of throwing.
        Assert.Equal(5, TakeErrors().Length);
    }

    /// <summary>Windows that cover the world need the pointer. Lists that are shown while a key is held and other tools don't.</summary>
    [Theory]
    [InlineData(UIPushOption.None, false, false)]
    [InlineData(UIPushOption.HideAllExceptStackBottom, false, false)]
    [InlineData(UIPushOption.HideAll, true, false)]
    [InlineData(UIPushOption.Blocking, true, true)]
    [InlineData(UIPushOption.InvisibleBlocker, true, true)]
    public void Window_VariousOptions_SuppressesMatchingInput(UIPushOption option, bool inGame, bool shortcuts)
    {
        Stack.SetStackReady();
        Push("Window", option);
        // A plain window in front must not cancel what the one behind it demands, so the options
        // of the whole stack count.
        Push("Over it");
        Pass();
        // HideAll stops input to the game but leaves shortcut keys working, while both kinds of
        // blocker stop the two. HideAllExceptStackBottom stops neither.
        Assert.Equal((inGame, shortcuts), (QBInputWrapper.IsInGameInputSuppressed, QBInputWrapper.IsShortcutKeysSuppressed));
        Assert.Equal(inGame, Stack.TakesPointer);
    }

    [Fact]
    public void ClosedWindow_FadingOut_IsInactive()
    {
        Stack.SetStackReady();
        var window = Push("Window", UIPushOption.Blocking);
        var popup = window.Add(new ConfirmationPopup { Text = new(), Header = new(), OkButton = new(), CancelButton = new() });
        Pass(20);
        Stack.Pop();
        Pass();
        // The component is destroyed soon after closing so that it cannot answer any more, while
        // its window is still fading. A destroyed object compares equal to null although the
        // variable still holds a reference, hence the operator.
        Assert.True(popup == null);
        Assert.True(window.IsActive);
        // The window is centered, so the middle of the screen would hit it if it still took the
        // pointer.
        Assert.NotEqual(window, Interface.Pick(new(Engine.Screen.Width / 2, Engine.Screen.Height / 2)));
        Pass(20);
        Assert.True(window == null);
    }

    [Fact]
    public void Confirmation_ButtonOrBackKey_CallsBackOnce()
    {
        Stack.SetStackReady();
        var answers = new List<bool>();
        var popup = Ask();
        popup.OkButton.Click();
        // The popup is closed but can still be reached through this reference, so a second click
        // must not answer again.
        popup.OkButton.Click();
        Assert.Equal([true], answers);
        Ask();
        // This window lies in front but has no handler and blocks nothing, so the back key still
        // reaches the question and answers "No".
        Stack.Push(new Panel("Over it").Copy(), UIPushOption.None, null, UIGroupFlags.Popup);
        Press(Key.Escape);
        BackButtonManager.Update();
        Assert.Equal([true, false], answers);
        Assert.Equal(["Over it"], Stack.Names);

        ConfirmationPopup Ask() => this.Ask("Question", UIPushOption.Blocking | UIPushOption.SuppressInput, answers.Add);
    }

    [Fact]
    public void BackKey_FrontmostWindowBlocked_DoesNothing()
    {
        Stack.SetStackReady();
        var answered = new List<string>();
        Ask("Menu", UIPushOption.None, _ => answered.Add("Menu"));
        // Hiding disables the menu's back handler, and closing this window enables it again, later
        // than that of the question. The key must follow the order of the windows, not the order
        // in which handlers were enabled.
        var hiding = Push("Hiding", UIPushOption.HideAll);
        Ask("Question", UIPushOption.None, _ => answered.Add("Question"));
        // The menu reappears behind the confirmation.
        Stack.Close(hiding);
        Pass();
        GoBack();
        Assert.Equal(["Question"], answered);
        // The blocker covers the menu, whose handler must then ignore the key until the waiting
        // window is closed.
        var waiting = Push("Please wait", UIPushOption.InvisibleBlocker);
        GoBack();
        Assert.Single(answered);
        Stack.Close(waiting);
        GoBack();
        Assert.Equal(["Question", "Menu"], answered);
        var cancel = Ask("Without a way back", UIPushOption.None, _ => answered.Add("Without a way back")).CancelButton;
        // The handler clicks this button, so without it the key has nothing to do and no answer
        // may arrive.
        cancel.Object.SetActive(false);
        Pass();
        GoBack();
        Assert.Equal(2, answered.Count);
        // The key is then free for other functions, such as opening the menu.
        Assert.False(BackButtonManager.IsTaken);
        // No frame passes before the next check, so IsTaken must reflect the button's state
        // immediately.
        cancel.Object.SetActive(true);
        Assert.True(BackButtonManager.IsTaken);
        GoBack();
        Assert.Equal(3, answered.Count);
        Assert.Empty(TakeErrors());

        static void GoBack()
        {
            Press(Key.Escape);
            // The manager is updated by hand while the key is still down. Releasing it afterwards
            // lets the next call count as a new press.
            BackButtonManager.Update();
            Release(Key.Escape);
        }
    }

    [Fact]
    public void FindCover_WindowVisiblyOverlaps_ReturnsIt()
    {
        Stack.SetStackReady();
        var screen = new Box("Screen") { Anchor = Anchor.Fill,
            Children = { new Panel("Line") { Anchor = Anchor.Top, Size = new(400, 60) } } }.Copy();
        Stack.Push(screen, UIPushOption.None, null, UIGroupFlags.MainUI);
        var line = screen.Find("Line")!;
        // The panel lies at the bottom and does not touch the line. Its surrounding box does, but
        // draws nothing and therefore does not count.
        Open(Anchor.Bottom);
        Assert.Null(Stack.FindCover(line));
        var menu = Open(Anchor.Top);
        // The result is the window on the stack, not the panel inside it that overlaps.
        Assert.Equal(menu, Stack.FindCover(line));
        Stack.Close(menu);
        Assert.Null(Stack.FindCover(line));

        SceneObject Open(Anchor anchor)
        {
            // The screen that contains it covers everything, but is empty there.
            var window = new Box("Window") { Anchor = Anchor.Fill,
                Children = { new Panel("Menu") { Anchor = anchor, Size = new(300, 200) } } }.Copy();
            Stack.Push(window, UIPushOption.None, null, UIGroupFlags.SceneObjectUI);
            // Lets the layout run, since the overlap is judged by the positions on the screen.
            Pass();
            return window;
        }
    }

    /// <summary>Escape clicks "No".</summary>
    ConfirmationPopup Ask(string name, UIPushOption option, Action<bool> answered)
    {
        var (yes, no) = (Buttons.Confirm("Yes"), Buttons.Cancel("No"));
        var popup = new ConfirmationPopup { Text = new Label(), Header = new Label(), OkButton = yes, CancelButton = no };
        var window = new Panel(name) { Components = { popup, new BackButtonHandler { InvokedButton = no } },
            Children = { popup.Text.Object, popup.Header.Object, yes, no } }.Copy();
        // Initialize is called on the copy, not on the template's popup. The popup leaves closing
        // to this callback, which first passes on the answer and then removes the window.
        window.Get<ConfirmationPopup>()!.Initialize("Sure?", (answer, question) =>
        {
            answered(answer);
            question.Pop();
        }, "");
        Stack.Push(window, option, null, UIGroupFlags.Popup);
        Pass();
        return window.Get<ConfirmationPopup>()!;
    }

    /// <summary>
    /// Runs an action when its object is disabled, so that a test can change the stack from within
    /// a hiding.
    /// </summary>
    sealed class Host : Component
    {
        internal Action? Leaves { get; init; }

        protected internal override void OnDisable() => Leaves?.Invoke();
    }
}
