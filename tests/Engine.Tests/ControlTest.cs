/*
 * Checks the interface's controls as players use them: each test adds widgets to the screen, feeds
 * pointer, key or text input, and compares values, events and positions. Input is either fed
 * directly, so that several events fall into one frame, or through helpers such as Click, Press,
 * Tap and Type. Loop.Frame lets the controls take in what was fed and updates the layout. Input
 * and Interface hold static state, such as the host or keyboard navigation, which the tests reset
 * when they have changed it.
 */
using System.Numerics;

namespace Pavuro.Engine.Tests;

public class ControlTest : InterfaceTest
{
    sealed class Dialog : Component
    {
        /// <summary>
        /// Points to a text in the same template. In a copy it must point to the copy's text, or a
        /// click would change the template instead.
        /// </summary>
        public Text? Answer { get; set; }

        public void Say(string answer) => Answer!.Value = answer;
    }

    [Fact]
    public void ScreenCopy_Clicked_ChangesOnlyItself()
    {
        var answer = new Label("Answer") { Text = "?" };
        var tick = new CheckBox("Sure") { Text = "Sure" };
        var template = new Panel("Dialog")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, Components = { new Dialog { Answer = answer } },
            Children = { answer, tick, Buttons.Confirm("Leave").Calls<Dialog>(dialog => dialog.Say("left")) },
        };
        // The template itself is never shown; both screens are copies of it.
        var first = template.Copy(Screen);
        var second = template.Copy(Screen);
        // Moves the second copy off the first, as both are centered and clicks would otherwise
        // meet whichever is on top.
        second.Rect.AnchoredPosition = new(500, 0);
        Loop.Frame(0.01f);
        Click(second.Find("Leave")!);
        Click(second.Find("Sure")!);
        Assert.Equal("left", second.Find("Answer")!.Get<Text>()!.Value);
        Assert.True(second.Find("Sure")!.Get<Toggle>()!.Value);
        Assert.True(second.Find("Mark")!.IsActive);
        Assert.Equal("?", first.Find("Answer")!.Get<Text>()!.Value);
        Assert.False(first.Find("Mark")!.IsActive);
        // A copy of a live screen also has its state.
        Assert.Equal("left", second.Copy(Screen).Find("Answer")!.Get<Text>()!.Value);
        Assert.Empty(Errors);
    }

    [Fact]
    public void WidgetCopy_AllSettingsChanged_HasSameSettings()
    {
        var colors = new ButtonColors(Color.White, Color.Black, Color.Clear, Color.White, 2, 3);
        // Values should differ from the defaults, because a setting lost in copying looks right if
        // it was at its default. New settings need a value here to be covered.
        SceneObject[] widgets =
        [
            new Overlay("Overlay") { Order = 3 },
            new Row("Row") { Spacing = 3, Padding = 4, Align = Align.Bottom, Stretch = true, MinWidth = 5,
                FlexibleHeight = 2, Alpha = 0.5f },
            new Grid("Grid") { CellSize = new(3), Spacing = new(4), Columns = 5, Anchor = Anchor.Fill, Margins = new(1, 2, 3, 4) },
            new Panel("Panel") { Look = PanelLook.Dialog },
            new Label { Text = "a", Look = TextLook.Title, Plain = true, Wraps = false, BestFit = true, Align = Align.Right },
            new Picture { Sprite = new(new(2, 2)), Radius = 3, Fill = FillKind.Radial, FillAmount = 0.3f, BorderWidth = 2,
                EdgeColor = Color.Black, ReceivesPointer = true },
            new TextureView { Texture = new(2, 2), Radius = 2 }, new Sign("Sign", Strokes.Tick) { Thickness = 9 },
            new PushButton("Button") { Text = "a", Look = ButtonLook.Accent, Interactable = false, OnClick = _ => { } },
            new CheckBox("Check") { Value = true, Text = "a" },
            new SliderBar("Slider") { Min = 2, Max = 9, Value = 4, WholeNumbers = true },
            new TextField("Field") { Value = "a", CharacterLimit = 3, MultiLine = true, Content = FieldContent.Integer },
            new Chooser("Chooser") { Options = ["a", "b"], Value = 1 },
            new SceneObject("Others")
            {
                Components =
                {
                    new Button { Colors = colors, Sink = 3, DisabledAlpha = 0.1f },
                    new DropShadow { Color = Color.White, Distance = new(3, 3), UsesGraphicAlpha = false },
                    new VerticalGradient { Top = Color.Black, Bottom = Color.White }, new SoftShadow { Reach = 3 },
                    new CanvasGroup { Interactable = false, BlocksPointer = false, IgnoresParents = true },
                    new TextMesh { Value = "a", Size = 2, Rich = true, Bold = true, Align = Align.Top, Color = Color.Black },
                },
            },
        ];
        foreach (var widget in widgets)
        {
            // Original and copy have the same structure, so their components are paired by
            // position.
            var copy = widget.Copy();
            var pairs = widget.GetAllBelow<Component>(true).Zip(copy.GetAllBelow<Component>(true))
                .Where(pair => pair.First is not (Canvas or MeshRenderer or MeshFilter));
            // Compares all properties with a public setter. References to components and objects
            // are skipped, since they may lead to the copy's own parts, and so is the placement of
            // the widget itself.
            foreach (var (original, twin) in pairs)
                foreach (var property in original.GetType().GetProperties()
                    .Where(property => property.SetMethod is { IsPublic: true }
                        && !typeof(Component).IsAssignableFrom(property.PropertyType)
                    && !typeof(SceneObject).IsAssignableFrom(property.PropertyType) && (original is not Rect || original.Object != widget)))
                    Assert.True(Same(property.GetValue(original), property.GetValue(twin)),
                        $"{original}: {property.Name} is {property.GetValue(twin)}, not {property.GetValue(original)}");
        }

        // Lists are compared by their entries, since the copy may have a list of its own.
        static bool Same(object? a, object? b) =>
            a is System.Collections.IList list ? list.Cast<object>()
                .SequenceEqual(((System.Collections.IList)b!).Cast<object>()) : Equals(a, b);
    }

    [Fact]
    public void Changed_ValueSetByCode_IsRaisedIfDifferent()
    {
        var told = new List<object>();
        Slider slider = new SliderBar("Slider") { Max = 10, WholeNumbers = true };
        Toggle toggle = new CheckBox("Toggle");
        Dropdown dropdown = new Chooser("Chooser") { Options = ["a", "b"], Value = 0 };
        slider.Changed += value => told.Add(value);
        toggle.Changed += value => told.Add(value);
        dropdown.Changed += value => told.Add(value);
        // Rounded to 3, so setting 3 afterwards is no change and raises nothing.
        slider.Value = 3.2f;
        slider.Value = 3;
        // The value 3 is above the new limit. It is lowered to 2, which is reported like any other
        // change.
        slider.Max = 2;
        slider.SetQuietly(1);
        toggle.Value = false;
        toggle.Value = true;
        // Limited to the last entry, 1. The -1 below is kept as it is.
        dropdown.Value = 5;
        dropdown.Value = -1;
        Assert.Equal([3f, 2f, true, 1, -1], told);
    }

    [Fact]
    public void Slider_Dragged_ChangesValue()
    {
        // The handle moves between 14 and 214, 200 units for the values 0 to 100. A pointer at 64
        // is 50 along, which gives 25.
        var bar = new SliderBar("Slider") { Anchor = Anchor.BottomLeft, Width = 228, Max = 100 };
        Screen.Children.Add(bar);
        float released = -1;
        ((Slider)bar).Released += value => released = value;
        Move(64, 20);
        Press(Key.MouseLeft, true);
        Assert.Equal(25, bar.Value, 2);
        // The drag continues outside the bar, and the value stops at the maximum.
        Move(400, 90);
        Press(Key.MouseLeft, false);
        Assert.Equal(100, released);
        Assert.Equal(214, bar.Find("Handle")!.Transform.Position.X, 2);
        var filled = bar.Find("Filled")!.Get<Rect>()!;
        Assert.Equal(228, filled.Width);
        bar.Value = 0;
        Assert.Equal(0, filled.Width);
        // Escape can close a window during a drag. Other buttons don't end it.
        Move(64, 20);
        Press(Key.MouseLeft, true);
        Press(Key.MouseRight, true);
        // Hiding the slider ends the drag, and Released still reports the last value.
        bar.SetActive(false);
        Assert.Equal(25, released, 2);
    }

    [Fact]
    public void InputField_EditingKeys_WorkAsUsual()
    {
        // The limit is exactly the length of "hallo -wörld", so the text is full after the hyphen.
        var widget = new TextField("Field") { Anchor = Anchor.BottomLeft, CharacterLimit = 12 };
        InputField field = widget;
        var told = new List<string>();
        field.Changed += told.Add;
        Screen.Children.Add(widget);
        Click(widget);
        Assert.True(field.IsFocused && Input.TextInput);
        Type("hallo wörld");
        // Moves by a whole word, so the hyphen is inserted before "wörld".
        Tap(Key.Left, Key.LeftControl);
        Type("-");
        // No room is left, so nothing is added and no change is raised.
        Type("!!");
        Assert.Equal("hallo -wörld", field.Value);
        // Selects from the caret behind the hyphen back to the start. The cut then leaves "wörld".
        Tap(Key.Home, Key.LeftShift);
        Tap(Key.X, Key.LeftControl);
        Assert.Equal(("wörld", "hallo -"), (field.Value, Input.Clipboard));
        Tap(Key.End);
        Tap(Key.Backspace);
        Tap(Key.Home);
        Tap(Key.Delete);
        // The field has a single line, so the line break is dropped: "ab" goes before "örl".
        Input.Clipboard = "a\r\nb";
        Tap(Key.V, Key.LeftControl);
        Assert.Equal("abörl", field.Value);
        // Two typed texts, the cut, two deletions and the paste. Each typed text counts once, not
        // once per letter.
        Assert.Equal(6, told.Count);
        // On French keyboards, A is where others have Q.
        Input.FeedKey(Key.LeftControl, true);
        // Shortcuts follow the printed letter and not the place of the key, so this selects
        // everything.
        Input.FeedKey(Key.Q, true, printed: Key.A);
        Loop.Frame(0.01f);
        Assert.Equal((0, 5), field.Selection);
        string? submitted = null;
        field.Submitted += text => submitted = text;
        Tap(Key.Return);
        Assert.Equal("abörl", submitted);
        Assert.False(field.IsFocused || Input.TextInput);
        // The field lost its focus when the text was submitted, so this goes nowhere.
        Type("lost");
        Assert.Equal("abörl", field.Value);
    }

    /// <summary>At low frame rates, modifier keys are often released in the same frame as the key.</summary>
    [Fact]
    public void InputField_ShortcutThenTextInOneFrame_PastesAndTypes()
    {
        var widget = new TextField("Field") { Value = "one " };
        Screen.Children.Add(widget);
        ((InputField)widget).Activate();
        Input.Clipboard = "two";
        Input.FeedKey(Key.LeftControl, true);
        Loop.Frame(0.01f);
        // All of this arrives in one frame, at whose end Ctrl is no longer held. The paste only
        // works if each key is judged by the modifiers at its own time.
        Input.FeedKey(Key.V, true);
        Input.FeedKey(Key.V, false);
        Input.FeedKey(Key.LeftControl, false);
        Loop.Frame(0.01f);
        Assert.Equal("one two", widget.Value);
        // The reverse case: V still counts as a shortcut, but the A after Ctrl was released is
        // text. This gives "one two", "two" and "a".
        Input.FeedKey(Key.LeftControl, true);
        Input.FeedKey(Key.V, true);
        Input.FeedKey(Key.LeftControl, false);
        Input.FeedKey(Key.A, true);
        Input.FeedText("a");
        Loop.Frame(0.01f);
        Assert.Equal("one twotwoa", widget.Value);
    }

    /// <summary>Windows reports AltGr as Ctrl and Alt.</summary>
    [Fact]
    public void InputField_LettersWithAltGr_AreNoShortcuts()
    {
        var widget = new TextField("Field") { Value = "w" };
        Screen.Children.Add(widget);
        ((InputField)widget).Activate();
        // If the letters below were taken for shortcuts, A would select all and V would paste
        // this.
        Input.Clipboard = "secret";
        Input.FeedKey(Key.LeftControl, true);
        Input.FeedKey(Key.RightAlt, true);
        // On Polish and Hungarian keyboards.
        foreach (var (key, letter) in new[] { (Key.A, "ą"), (Key.V, "@") })
        {
            Input.FeedKey(key, true, printed: key);
            Input.FeedText(letter);
            Input.FeedKey(key, false);
            Loop.Frame(0.01f);
        }
        Assert.Equal("wą@", widget.Value);
    }

    [Fact]
    public void InputField_CaretMoves_InputMethodFollows()
    {
        var host = new InputTest.Host();
        Input.Host = host;
        var widget = new TextField("Field");
        Screen.Children.Add(widget);
        Loop.Frame(0.01f);
        ((InputField)widget).Activate();
        // Where the input method's window belongs while the field is empty.
        float start = host.Caret.X;
        Input.FeedText("你好");
        Loop.Frame(0.01f);
        Assert.True(host.Caret.X > start + 10);
        // Moving the caret without changing the text must also be passed on.
        Press(Key.Home, true);
        Assert.Equal(start, host.Caret.X, 1);
        // The host is static and must not stay for the next test.
        Input.Host = null;
    }

    [Fact]
    public void InputField_TextOfOtherType_RejectsCharacters()
    {
        // A minus is only taken at the start and a decimal point only once. Letters needn't be
        // from the Latin alphabet, and line breaks need a field with several lines.
        foreach (var (content, multiLine, typed, expected) in new[]
        {
            (FieldContent.Integer, false, "-1-2.x5", "-125"), (FieldContent.Decimal, false, "-1.2.5e", "-1.25"),
            (FieldContent.LettersAndDigits, false, "a b_ж7", "abж7"),
            (FieldContent.Anything, false, "a\nb\t", "ab"), (FieldContent.Anything, true, "a\nb", "a\nb"),
            (FieldContent.Password, false, "x y", "x y"),
        })
        {
            var widget = new TextField("Field") { Content = content, MultiLine = multiLine };
            Screen.Children.Add(widget);
            ((InputField)widget).Activate();
            Type(typed);
            Assert.Equal(expected, widget.Value);
            // Removed before the next case, so that only one field is there to receive the text.
            widget.Destroy();
            Loop.Frame(0.01f);
        }
    }

    [Fact]
    public void InputField_QuickClicksOnTwoFields_IsNoDoubleClick()
    {
        TextField first = new("First") { Anchor = Anchor.TopLeft, Value = "one word" },
            second = new("Second") { Anchor = Anchor.BottomLeft, Value = "another" };
        Screen.Children.Add(first);
        Screen.Children.Add(second);
        // Places the fields at once, so that the clicks meet them.
        Interface.Rebuild();
        Click(first);
        Click(second);
        InputField field = second;
        Assert.True(field.IsFocused);
        // Nothing is selected: the two clicks were quick but on different fields.
        Assert.Equal(field.CaretPosition, field.SelectionStart);
        // Now the second field has had two clicks in a row, which selects a word.
        Click(second);
        Assert.NotEqual(field.CaretPosition, field.SelectionStart);
    }

    [Fact]
    public void InputField_DoubleClick_SelectsOnlyThatWord()
    {
        var widget = new TextField("Field") { Anchor = Anchor.TopLeft, Value = "one word two" };
        InputField field = widget;
        Screen.Children.Add(widget);
        Interface.Rebuild();
        // "word" covers the positions 4 to 8. The places are just inside its start, in its middle
        // and just inside its end, where one to the right would already be the space.
        foreach (var (letter, side) in new[] { (4, 1), (6, 1), (8, -1) })
        {
            // Converted to the screen, because the caret's place is relative to the text and the
            // pointer's isn't.
            var place = field.Output!.Rect.ToScreen(field.Output.FindCaret(letter) + new Vector2(side, 0));
            Move(place.X, place.Y);
            for (int i = 0; i < 2; i++)
            {
                Press(Key.MouseLeft, true);
                Press(Key.MouseLeft, false);
            }
            Assert.Equal((4, 8), field.Selection);
            // The next click isn't the third one.
            Move(0, 0);
            Press(Key.MouseLeft, true);
            Press(Key.MouseLeft, false);
        }
    }

    /// <summary>At low frame rates, quick players write into both within one frame.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void InputField_LeftWhileTyping_KeepsItsText(bool withTab)
    {
        var (first, second) = (new TextField("First") { Anchor = Anchor.BottomLeft, Width = 200 },
            new TextField("Second") { Anchor = Anchor.TopLeft, Width = 200 });
        Screen.Children.Add(first);
        Screen.Children.Add(second);
        Loop.Frame(0.01f);
        Click(first);
        // Tab only changes the field if keyboard navigation is on. It is static and turned off
        // again below.
        Interface.KeyboardNavigation = withTab;
        Input.FeedText("one");
        if (withTab)
        {
            Input.FeedKey(Key.Tab, true);
            Input.FeedKey(Key.Tab, false);
        }
        else
        {
            Click(second);
        }
        // Comes after the change of field, so it belongs to the second one, even if no frame has
        // passed since "one".
        Input.FeedText("two");
        Loop.Frame(0.2f);
        Interface.KeyboardNavigation = false;
        Assert.Equal(("one", "two"), (first.Value, second.Value));
    }

    /// <summary>This also works if the mouse moves slightly during the click.</summary>
    [Fact]
    public void NumberField_ClickedAndTyped_ReplacesWholeValue()
    {
        var widget = new TextField("Number") { Anchor = Anchor.BottomLeft, Width = 200, Value = "10", IsNumber = true };
        Screen.Children.Add(widget);
        Loop.Frame(0.01f);
        // Pressed at 16 and released at 30, which would normally select part of the text by
        // dragging.
        Move(16, 20);
        Press(Key.MouseLeft, true);
        Move(30, 20);
        Press(Key.MouseLeft, false);
        // The first click selected the whole value, so this replaces "10" instead of adding to it.
        Input.FeedText("15");
        Loop.Frame(0.01f);
        Assert.Equal("15", widget.Value);
        // The next click sets the caret.
        Move(198, 20);
        Press(Key.MouseLeft, true);
        Press(Key.MouseLeft, false);
        // The field is 200 wide, so the click at 198 was behind the text and the digit goes to its
        // end.
        Input.FeedText("0");
        Loop.Frame(0.01f);
        Assert.Equal("150", widget.Value);
    }

    /// <summary>Players may still hold the key that opened the field, or one with which they walk. It repeats.</summary>
    [Fact]
    public void InputField_KeyHeldSinceBefore_HasNoEffect()
    {
        var widget = new TextField("Chat") { Value = "one" };
        InputField field = widget;
        Screen.Children.Add(widget);
        // Both keys are down before the field gets its focus.
        Press(Key.W, true);
        Press(Key.Return, true);
        field.Activate();
        for (int i = 0; i < 3; i++)
        {
            // Marked as repeats of the old presses. Neither the submit by Return nor the letter
            // may get through.
            Input.FeedKey(Key.Return, true, repeat: true);
            Input.FeedKey(Key.W, true, repeat: true);
            Type("w");
        }
        // The focus shows that Return didn't submit the text.
        Assert.Equal(("one", true), (field.Value, field.IsFocused));

        // Another key, and a new press of the same one.
        Input.FeedKey(Key.O, true);
        Type("o");
        // Releasing the key ends its exclusion. The new press counts, and so do its repeats, which
        // gives two more letters.
        Input.FeedKey(Key.W, false);
        Input.FeedKey(Key.W, true);
        Type("w");
        Input.FeedKey(Key.W, true, repeat: true);
        Type("w");
        Assert.Equal("oneoww", field.Value);
    }

    [Fact]
    public void InputField_ClearedByListener_KeepsLaterInput()
    {
        var widget = new TextField("Chat") { MultiLine = true };
        InputField field = widget;
        var sent = new List<string>();
        field.Changed += text =>
        {
            // Only a finished line is sent. This also ends the handler at once for any other
            // change, such as clearing the field.
            if (!text.EndsWith('\n'))
                return;
            sent.Add(text.TrimEnd());
            field.Value = "";
        };
        Screen.Children.Add(widget);
        field.Activate();
        // The three inputs arrive in one frame. The handler clears the field after Return, so
        // "you" must be added to the empty text and not to a copy from before.
        Input.FeedText("hi");
        Input.FeedKey(Key.Return, true);
        Input.FeedText("you");
        Loop.Frame(0.01f);
        Assert.Equal(["hi"], sent);
        Assert.Equal("you", field.Value);

        // Text input also works with a locked cursor.
        Input.CursorLocked = true;
        Input.FeedText("!");
        Loop.Frame(0.01f);
        Assert.Equal("you!", field.Value);
        // Static, like the clipboard, so it is set back for other tests.
        Input.CursorLocked = false;
    }

    [Fact]
    public void ScrollView_WheelBarAndDrag_StaysWithinLimits()
    {
        var box = new ScrollBox("List") { Anchor = Anchor.BottomLeft, Size = new(200, 200) };
        for (int i = 0; i < 10; i++)
            box.Items.Add(new Box($"{i}") { Height = 92 });
        ScrollView view = box;
        Screen.Children.Add(box);
        Loop.Frame(0.01f);
        Loop.Frame(0.01f);
        Assert.Equal(1, view.VerticalPosition);
        // Positions are those of centers. Half the height of 92 is added for the upper edge, which
        // is level with the top of the list.
        Assert.Equal(200, box.Find("0")!.Transform.Position.Y + 46, 2);
        Move(50, 50);
        Input.FeedWheel(new(0, -1));
        // Two seconds in small frames, so that smooth scrolling has come to rest. One notch moved
        // the entries up by 90.
        for (int i = 0; i < 100; i++)
            Loop.Frame(0.02f);
        Assert.Equal(290, box.Find("0")!.Transform.Position.Y + 46, 1);
        // Position 1 is the top and 0 the bottom, where the last entry's lower edge meets that of
        // the list.
        view.VerticalPosition = 0;
        Assert.Equal(0, view.VerticalPosition);
        Assert.Equal(0, box.Find("9")!.Transform.Position.Y - 46, 2);
        view.VerticalBar!.Value = 0.5f;
        Assert.Equal(0.5f, view.VerticalPosition, 3);
        Press(Key.MouseLeft, true);
        Move(50, 60);
        // Dragging far up pulls the content along, but only to its end.
        Move(50, 5000);
        Assert.Equal(0, view.VerticalPosition, 3);
        // With no entries left there is nothing to scroll, and the position must remain a usable
        // number.
        box.Items[0].SetActive(false);
        for (int i = 1; i < 10; i++)
            box.Items[i].Destroy();
        Loop.Frame(0.01f);
        Assert.Equal(0, view.VerticalPosition);
        Assert.Empty(Errors);
    }

    /// <summary>Players who clicked while the mouse was still moving lost the click, even if there was nothing to scroll.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(10, 0)]
    public void ListEntry_MouseMovesDuringClick_IsOnlyLostIfListScrolls(int entries, int expected)
    {
        int clicks = 0;
        var box = new ScrollBox("List") { Anchor = Anchor.BottomLeft, Size = new(200, 200) };
        // One entry of 92 fits into the height of 200, while ten don't.
        for (int i = 0; i < entries; i++)
            box.Items.Add(new PushButton($"{i}") { Height = 92, OnClick = _ => clicks++ });
        Screen.Children.Add(box);
        Loop.Frame(0.01f);
        Loop.Frame(0.01f);
        // The first entry covers heights from 108 to 200, so the button is pressed and released on
        // the same entry. Only scrolling can take the click away.
        Move(50, 130);
        Press(Key.MouseLeft, true);
        Move(65, 140);
        Press(Key.MouseLeft, false);
        Assert.Equal(expected, clicks);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Dropdown_EntryClicked_SelectsItAndCloses()
    {
        var chooser = new Chooser("Chooser") { Anchor = Anchor.Bottom, Options = ["One", "Two"] };
        Screen.Children.Add(chooser);
        Loop.Frame(0.01f);
        Click(chooser);
        // The entries are looked up after a frame, as the list opens on the click.
        Loop.Frame(0.01f);
        var entry = Screen.Find("Two")!;
        // The chooser is at the bottom of the screen, so its list has to open upwards.
        Assert.True(entry.Transform.Position.Y > chooser.Height);
        Click(entry);
        Assert.Equal(1, chooser.Value);
        Assert.Equal("Two", chooser.Find("Caption")!.Get<Text>()!.Value);
        // Choosing an entry removes the list, so its name is no longer found on the screen.
        Assert.True(Screen.Find("Two") == null);
        Assert.Empty(Errors);
    }
}
