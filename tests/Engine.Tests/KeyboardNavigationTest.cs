/*
 * Operates menus with simulated keys and checks which buttons were pressed or which control has
 * the keyboard. Show puts widgets into a panel on the inherited screen, and Named makes each
 * button add its name to `pressed`, so the order in that list tells where the selection went.
 * Keyboard navigation is a static switch, turned on by the constructor and off by Dispose, so that
 * it doesn't reach other tests.
 */
namespace Pavuro.Engine.Tests;

public sealed class KeyboardNavigationTest : InterfaceTest
{
    readonly List<string> pressed = [];

    public KeyboardNavigationTest() => Interface.KeyboardNavigation = true;

    public override void Dispose()
    {
        Interface.KeyboardNavigation = false;
        base.Dispose();
    }

    [Fact]
    public void Keyboard_ReturnAndArrows_PressMainOrSelectedButton()
    {
        // The first Return presses the accent button, though it isn't the first in the panel. From
        // Leave, two Ups reach Back and the third stays there, as the arrows don't wrap, while
        // Shift and Tab go from Back round to Leave.
        Show(Named(Buttons.Normal("Back")), Named(Buttons.Accent("Play")), Named(Buttons.Normal("Leave")));
        Tap(Key.Return);
        Tap(Key.Down);
        Tap(Key.Down);
        Tap(Key.Space);
        Tap(Key.Up);
        Tap(Key.Up);
        Tap(Key.Up);
        Tap(Key.Return);
        Tap(Key.Tab, Key.LeftShift);
        Tap(Key.Return);
        Assert.Equal(["Play", "Leave", "Back", "Leave"], pressed);
        Interface.KeyboardNavigation = false;
        Tap(Key.Return);
        Assert.Equal(4, pressed.Count);
    }

    [Fact]
    public void Keyboard_ControlsCovered_SelectsOnlyReachableOnes()
    {
        Show(Named(Buttons.Accent("Below")), Named(Buttons.Normal("Also below")));
        // Invisible, but it takes the pointer over the whole screen, so the panel counts as
        // covered and the next Return presses nothing. The window is added later and stays
        // reachable.
        var blocker = new Picture("Blocker") { Anchor = Anchor.Fill, Color = Color.Clear, ReceivesPointer = true,
            KeepAspect = false }.Copy(Screen);
        Tap(Key.Return);
        var window = Show(Named(Buttons.Normal("Window")));
        Tap(Key.Tab);
        Tap(Key.Return);
        // After the window was closed, a remaining control is selected.
        blocker.Destroy();
        window.Destroy();
        // Two frames pass before the next key, so that the selection can move from the destroyed
        // window to the panel, whose accent button Space then presses.
        Loop.Frame(0.01f);
        Loop.Frame(0.01f);
        Tap(Key.Space);
        Assert.Equal(["Window", "Below"], pressed);
    }

    [Fact]
    public void Keyboard_SliderFieldOrListSelected_OperatesIt()
    {
        var list = new ScrollBox("List") { Size = new(300, 200) };
        for (int i = 0; i < 20; i++)
            list.Items.Add(Buttons.Normal($"{i}"));
        var (slider, field) = (new SliderBar("Slider") { Max = 10, WholeNumbers = true, Value = 5 }, new TextField("Field"));
        var screen = Show(slider, field, list);
        Tap(Key.Tab);
        Tap(Key.Right);
        Tap(Key.Right);
        Tap(Key.Left);
        Assert.Equal(6, screen.GetBelow<Slider>()!.Value);
        Tap(Key.Tab);
        Type("a b");
        Tap(Key.Left);
        Assert.Equal("a b", screen.GetBelow<InputField>()!.Value);
        // From the field, 20 Tabs end at the last of the 20 entries. The list must have scrolled
        // along to its bottom, where the position is 0.
        for (int i = 0; i < 20; i++)
            Tap(Key.Tab);
        Assert.Equal(0, screen.GetBelow<ScrollView>()!.VerticalPosition, 0.01f);
    }

    /// <summary>Players press these keys to show the last message. The next space then pressed a button.</summary>
    [Theory]
    [InlineData(Key.Up)]
    [InlineData(Key.Down)]
    [InlineData(Key.Tab)]
    public void ChatField_NavigationKey_LeavesItOnlyIfSelectedByKeyboard(Key key)
    {
        var chat = new TextField("Chat");
        ((InputField)chat).StaysAfterReturn = true;
        var field = Show(Named(Buttons.Normal("Above")), chat, Named(Buttons.Normal("Below"))).GetBelow<InputField>()!;
        // Focus given by code, not by a navigation key, holds: neither the key nor Space leaves
        // the field or presses a button. Tap sends no text, so the value is just what Type fed.
        field.Activate();
        Type("a");
        Tap(key);
        Type(" b");
        Tap(Key.Space);
        Assert.Equal(("a b", true), (field.Value, field.IsFocused));
        Assert.Empty(pressed);

        field.Deactivate();
        // Two Tabs bring the focus back, this time by keyboard, so the same key now leaves the
        // field: Up to Above, Down or Tab to Below.
        Tap(Key.Tab);
        Tap(Key.Tab);
        Assert.True(field.IsFocused);
        Tap(key);
        Tap(Key.Space);
        Assert.Equal([key == Key.Up ? "Above" : "Below"], pressed);
    }

    /// <summary>Some sliders send their value to the server then, which rejects too many messages.</summary>
    [Fact]
    public void Slider_ArrowKeyHeld_IsReleasedOnceWithKey()
    {
        var slider = Show(new SliderBar("Slider") { Max = 10, WholeNumbers = true, Value = 5 }, Named(Buttons.Normal("Next")))
            .GetBelow<Slider>()!;
        var released = new List<float>();
        slider.Released += released.Add;
        Tap(Key.Tab);
        // Three steps from 5 make 8, but the event waits for the key to go up.
        Hold(Key.Right, 3);
        Assert.Empty(released);
        Input.FeedKey(Key.Right, down: false);
        Loop.Frame(0.01f);
        Assert.Equal([8], released);
        // The player leaves the slider while the key is still down.
        Hold(Key.Left, 2);
        // Leaving the slider ends the press at 8 - 2 = 6, so the key going up afterwards must not
        // raise the event again.
        Tap(Key.Tab);
        Assert.Equal([8, 6], released);
        Input.FeedKey(Key.Left, down: false);
        Loop.Frame(0.01f);
        Assert.Equal([8, 6], released);

        // Leaves the key down, so callers must release it. The first press is a fresh one, and the
        // others are marked as repeats, as from a held key.
        static void Hold(Key key, int presses)
        {
            for (int i = 0; i < presses; i++)
            {
                Input.FeedKey(key, down: true, repeat: i > 0);
                Loop.Frame(0.01f);
            }
        }
    }

    [Fact]
    public void Keyboard_FieldLeftOrDialogClosed_StaysInFirstDialog()
    {
        // Moved up by 250 units to keep clear of the dialog in the centre. The keyboard must not
        // jump to its accent button when the field is left.
        Show(Named(Buttons.Accent("Elsewhere")), Named(Buttons.Normal("Tool"))).Get<Rect>()!.AnchoredPosition = new(0, 250);
        var dialog =
            Show(new Row("Number") { Children = { new SliderBar("Slider") { Max = 10, WholeNumbers = true, Value = 5 },
                new TextField("Field") } }, Named(Buttons.Normal("Close")));
        var field = dialog.GetBelow<InputField>()!;
        foreach (var end in (Key[])[Key.Return, Key.Escape])
        {
            Interface.ChooseFirst(dialog);
            Tap(Key.Tab);
            Assert.True(field.IsFocused);
            Tap(end);
            Assert.False(field.IsFocused);
            Assert.True(Interface.IsChosenWithin(dialog));
        }
        // Going from 5 to 6 proves that the slider has the keyboard again after the field was
        // left.
        Tap(Key.Right);
        Assert.Equal(6, dialog.GetBelow<Slider>()!.Value);
        Assert.Empty(pressed);
        // A dialog that opens next to it takes over the keyboard.
        var second = Show(Named(Buttons.Normal("Second")));
        second.Get<Rect>()!.AnchoredPosition = new(0, -250);
        Interface.MoveFocusTo(second);
        Loop.Frame(0.01f);
        Loop.Frame(0.01f);
        Tap(Key.Return);
        Assert.Equal(["Second"], pressed);
        second.Destroy();
        Loop.Frame(0.01f);
        Loop.Frame(0.01f);
        Tap(Key.Right);
        Assert.Equal(7, dialog.GetBelow<Slider>()!.Value);
    }

    [Fact]
    public void Keyboard_EscapeInOneOfSeveralFields_LeavesAll()
    {
        Show(new TextField("Name"), new TextField("Description"), Named(Buttons.Normal("Close")));
        Tap(Key.Tab);
        Tap(Key.Tab);
        // Leaving Description must not select Name, or the Return after it wouldn't press Close.
        Tap(Key.Escape);
        Tap(Key.Return);
        Assert.Equal(["Close"], pressed);
    }

    [Fact]
    public void Keyboard_SeveralWindowsClosed_ReturnsToFirstControl()
    {
        Show(Named(Buttons.Accent("Main")), Named(Buttons.Normal("Shop"))).Get<Rect>()!.AnchoredPosition = new(0, 250);
        Tap(Key.Tab);
        Tap(Key.Tab);
        var shop = Open("Buy", 0);
        var question = Open("Yes", -250);
        // The shop closes while the question, opened last, still has the keyboard, so the first
        // Return presses Yes. Once that closes too, Buy is gone, and the keyboard returns to Shop,
        // selected by the two Tabs.
        foreach (var window in (SceneObject[])[shop, question])
        {
            window.Destroy();
            Loop.Frame(0.01f);
            Loop.Frame(0.01f);
            Tap(Key.Return);
        }
        Assert.Equal(["Yes", "Shop"], pressed);

        SceneObject Open(string text, float height)
        {
            var window = Show(Named(Buttons.Normal(text)));
            window.Get<Rect>()!.AnchoredPosition = new(0, height);
            Interface.MoveFocusTo(window);
            Loop.Frame(0.01f);
            Loop.Frame(0.01f);
            return window;
        }
    }

    [Fact]
    public void Keyboard_DropdownEntryPressed_ReturnsToDropdown()
    {
        var screen = Show(Named(Buttons.Accent("Play")), new Chooser("Unit") { Options = ["Hours", "Days"], Value = 0 });
        var unit = screen.GetBelow<Dropdown>()!;
        Tap(Key.Tab);
        Tap(Key.Tab);
        // Without an arrow key, the value stays the same.
        foreach (var (arrow, expected) in ((Key, int)[])[(Key.Down, 1), (Key.None, 1), (Key.Up, 0)])
        {
            // This opens the list only if the dropdown is still selected after the previous round.
            // The list starts at the current entry, so 0 goes to 1 with Down, stays 1 without an
            // arrow and returns to 0 with Up.
            Tap(Key.Return);
            Assert.True(unit.IsOpen);
            if (arrow != Key.None)
                Tap(arrow);
            Tap(Key.Return);
            Assert.Equal((false, expected), (unit.IsOpen, unit.Value));
        }
        Assert.Empty(pressed);
    }

    /// <summary>At the last card, another press of the right arrow selected the button inside it.</summary>
    [Fact]
    public void Keyboard_ButtonAtBottomOfCard_IsReachedDownward()
    {
        // No card lies left of First or right of Last, so those arrows stay put, and only Down
        // goes to a button inside the card.
        Show(new Row("Cards") { Children = { Card("First"), Card("Last") } });
        Tap(Key.Tab);
        Tap(Key.Left);
        Tap(Key.Return);
        Tap(Key.Right);
        Tap(Key.Right);
        Tap(Key.Return);
        Tap(Key.Down);
        Tap(Key.Return);
        Assert.Equal(["First", "Last", "Skills of Last"], pressed);

        PushButton Card(string name)
        {
            var card = Named(new PushButton(name) { Size = new(200, 400) });
            // The buttons span 20 to 80 units on either side of the card's centre, so the right
            // one lies where the right arrow could look for it. IgnoreLayout keeps them at their
            // anchored places.
            foreach (int side in (int[])[-50, 50])
            {
                var skills = Named(new PushButton("Skills of " + name) { Size = new(60, 40) });
                (skills.Anchor, skills.Position, skills.Rect.IgnoreLayout) = (Anchor.Bottom, new(side, 10), true);
                card.Children.Add(skills);
            }
            return card;
        }
    }

    [Fact]
    public void Keyboard_KeyHeldWhileMenuCloses_PressesNoOldButton()
    {
        Show(Named(Buttons.Accent("Leave")));
        // The key goes down on Leave but comes up while navigation is off. Leave must not be
        // pressed then, nor by this old press once navigation is back.
        Press(Key.Return, true);
        Interface.KeyboardNavigation = false;
        Press(Key.Return, false);
        Interface.KeyboardNavigation = true;
        var window = Show(Named(Buttons.Normal("Stay")));
        window.Get<Rect>()!.AnchoredPosition = new(0, 250);
        Interface.ChooseFirst(window);
        Tap(Key.Return);
        Assert.Equal(["Stay"], pressed);
    }

    /// <summary>
    /// Returns the copy on the screen, not the declared panel, so tests must look up controls in
    /// the result. The frame lets it be laid out before a key arrives.
    /// </summary>
    SceneObject Show(params SceneObject[] things)
    {
        var panel = new Panel("Panel") { Anchor = Anchor.Center };
        foreach (var thing in things)
            panel.Children.Add(thing);
        var shown = panel.Copy(Screen);
        Loop.Frame(0.01f);
        return shown;
    }

    /// <summary>
    /// The name is read from the clicked object, so the tests rely on Buttons naming each button
    /// after its text.
    /// </summary>
    PushButton Named(PushButton button)
    {
        button.OnClick = clicked => pressed.Add(clicked.Object.Name);
        return button;
    }
}
