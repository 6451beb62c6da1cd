/*
 * Implements an editable text box, the kinds of content it takes and the graphic that draws its
 * caret and selection. Pointer and selection callbacks set the focus and the caret, while Type
 * feeds keyboard input to Press and Write, whose edits end in Replace. Replace and SetQuietly
 * store the text and then refresh the display, and only Replace and the Value setter notify
 * listeners. The static Active field decides which box reacts to input, so focus changes go
 * through Interface.Selected and come back as OnSelect and OnDeselect. CaretGraphic keeps no state
 * of its own but reads the field when it draws.
 */
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A text that players can edit. It has the keyboard focus while it is <see cref="Interface.Selected"/>.</summary>
public sealed class InputField : Control, IDrag, ISelect, IDeselect
{
    /// <summary>
    /// Seconds for which the caret is shown, and then hidden for as long.
    /// </summary>
    const double BlinkTime = 0.53;

    /// <summary>Units that are kept free after the last character.</summary>
    const float CaretRoom = 3;

    [Setting] string value = "";
    /// <summary>
    /// Both are UTF-16 indices into the value, from 0 to its length. The mark stays put while a
    /// selection grows and can lie on either side of the caret, so use Selection where the order
    /// matters.
    /// </summary>
    int caret, mark;
    double blinkStart;
    /// <summary>
    /// The second flag is set while the press that focused a number field lasts, so that a small
    /// drag doesn't destroy the selection of the whole text.
    /// </summary>
    bool blinkShown, isPressedWhole;

    /// <summary>The field with the keyboard focus.</summary>
    public static InputField? Active { get; private set; }

    /// <summary>Displays the text. The rectangle of its parent is the visible part.</summary>
    public Text? Output { get; set; }

    /// <summary>Visible while the field is empty.</summary>
    public Text? Placeholder { get; set; }

    public CaretGraphic? Caret { get; set; }

    /// <summary>Enabled while the field has the focus.</summary>
    public Graphic? Frame { get; set; }

    /// <summary>
    /// Filters only what is typed or pasted, in Takes. Text that is set through Value or SetQuietly
    /// isn't checked, neither against this nor against the character limit.
    /// </summary>
    public FieldContent Content { get; set; }

    /// <summary>0: no limit.</summary>
    public int CharacterLimit { get; set; }

    /// <summary>Whether the Return key inserts a line break instead of ending the input.</summary>
    public bool MultiLine { get; set; }

    /// <summary>
    /// Whether the field keeps the focus after the Return key, as in a chat. Tab and the arrow keys only lead out of it if they have
    /// selected it.
    /// </summary>
    public bool StaysAfterReturn { get; set; }

    /// <summary>
    /// Blocks edits by the player in Replace. Moving the caret, selecting and copying still work,
    /// and code can still set the text.
    /// </summary>
    public bool ReadOnly { get; set; }

    /// <summary>Whether a click selects the whole text, so that typing replaces it.</summary>
    public bool IsNumber
    {
        // Numeric content counts as a number even if the property was set to false.
        get => field || Content is FieldContent.Integer or FieldContent.Decimal;
        set;
    }

    /// <summary>Called after every change. Copies keep it.</summary>
    public Action<InputField>? OnChange { get; set; }

    /// <summary>Called after every change, by the player or by code. Listeners may set the text again.</summary>
    public event Action<string>? Changed;

    /// <summary>Called when the field has lost the focus.</summary>
    public event Action<string>? EndedEdit;

    /// <summary>Called when Return is pressed in a single-line field.</summary>
    public event Action<string>? Submitted;

    public string Value
    {
        get => value;
        set
        {
            // SetQuietly reads the length at once, so null has to become an empty text first.
            value ??= "";
            if (this.value == value)
                return;
            SetQuietly(value);
            OnChange?.Invoke(this);
            // Passes the stored text instead of the assigned one, because OnChange may have
            // replaced it in the meantime.
            Changed?.Invoke(this.value);
        }
    }

    public bool IsFocused => ReferenceEquals(Active, this);

    /// <summary>The index of the character after the caret.</summary>
    public int CaretPosition
    {
        get => caret;
        set => MoveCaret(value, select: false);
    }

    /// <summary>The other end of the selection. The same as the caret if nothing is selected.</summary>
    public int SelectionStart => mark;

    /// <summary>
    /// Changes the text without notifying listeners. A focused field keeps its caret if that still
    /// lies before the new end, so code can correct the text during typing. Otherwise the caret
    /// goes to the end and the selection is dropped: with the caret at 5, a new text of 3
    /// characters puts both ends at 3.
    /// </summary>
    public void SetQuietly(string value)
    {
        this.value = value;
        bool atEnd = caret >= this.value.Length;
        caret = atEnd ? value.Length : caret;
        mark = Math.Min(mark, value.Length);
        if (!IsFocused || atEnd)
            mark = caret = value.Length;
        ShowText();
        ShowFrame();
    }

    /// <summary>Gives the field the keyboard focus.</summary>
    public void Activate()
    {
        if (IsInteractable && Object.IsActive)
            Interface.Selected = Object;
    }

    public void Deactivate()
    {
        // Without this check, disabling any field would take the focus from whatever else is
        // selected.
        if (IsFocused)
            Interface.Selected = null;
    }

    public void SelectAll()
    {
        // The mark has to be set directly, since MoveCaret with select leaves it alone.
        mark = 0;
        MoveCaret(value.Length, select: true);
    }

    public void OnSelect()
    {
        if (!IsInteractable)
            return;
        // Has to come before ShowCaret, which starts the text input only for the focused field.
        Active = this;
        (mark, caret) = (IsNumber ? 0 : value.Length, value.Length);
        ShowCaret();
        ShowFrame();
    }

    public void OnDeselect()
    {
        // A field that was selected while it wasn't interactable never became active, so it has no
        // input to end.
        if (!IsFocused)
            return;
        // Cleared before the event, so that listeners already see the field as unfocused.
        Active = null;
        Input.SetTextInput(false, default);
        Caret.OrNull()?.Rebuild();
        ShowFrame();
        EndedEdit?.Invoke(value);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (e.Button != PointerButton.Left || !IsInteractable)
            return;
        // Has to be read before Activate, which can change the focus. The first click on a number
        // field then keeps the full selection from OnSelect, and a later click places the caret.
        isPressedWhole = IsNumber && !IsFocused;
        Activate();
        if (isPressedWhole)
            return;
        MoveCaret(FindIndex(e.Position), Input.IsHeld(Key.LeftShift) || Input.IsHeld(Key.RightShift));
        if (e.ClickCount == 2)
        {
            // The caret is at the nearest gap, which can be the start or end of the word.
            mark = caret > 0 && char.IsLetterOrDigit(value[caret - 1]) ? WordStart(caret) : caret;
            // Each side is extended only if a letter or digit touches the caret, as WordStart and
            // WordEnd would otherwise skip ahead to a neighboring word. In "foo bar" with the
            // caret at 5, the mark goes to 4 and the caret to 7.
            MoveCaret(caret < value.Length && char.IsLetterOrDigit(value[caret]) ? WordEnd(caret) : caret, select: true);
        }
        else if (e.ClickCount > 2)
        {
            SelectAll();
        }
    }

    public void OnDrag(PointerEvent e)
    {
        if (IsFocused && e.Button == PointerButton.Left && !isPressedWhole)
            MoveCaret(FindIndex(e.Position), select: true);
    }

    protected internal override void OnCreate()
    {
        mark = caret = value.Length;
        ShowText();
    }

    protected internal override void OnDisable()
    {
        // Ends the edit while the field is being disabled, so that Active doesn't keep pointing to
        // it.
        Deactivate();
        base.OnDisable();
    }

    /// <summary>The start and end of the selection.</summary>
    internal (int From, int To) Selection => (Math.Min(caret, mark), Math.Max(caret, mark));

    internal bool ShowsCaret => IsFocused && blinkShown;

    /// <summary>Applies a part of the input since the last frame, in order.</summary>
    internal void Type(List<InputChange> changes, int from, int end)
    {
        for (int i = from; i < end; i++)
        {
            var change = changes[i];
            // Checked for each change, because Return, Escape or a listener can end the focus
            // midway. The remaining changes are then not applied to this field.
            if (!IsFocused)
                return;
            if (change.Kind == InputChangeKind.Text)
                Write(change.Text!);
            else if (change.Kind == InputChangeKind.Press && !Input.IsOldRepeat(change))
                Press(change);
        }
        // Counts from the last caret movement. After 0.6 seconds the caret is hidden, and after
        // 1.2 it is shown again, as 1.2 % 1.06 is 0.14.
        bool shown = (Time.Real - blinkStart) % (BlinkTime * 2) < BlinkTime;
        if (shown == blinkShown)
            return;
        blinkShown = shown;
        Caret.OrNull()?.Rebuild();
    }

    void Press(InputChange change)
    {
        var (select, command) = (change.Shift, change.Command);
        var (from, to) = Selection;
        // Shortcuts go by the printed key if it is known, so they follow the keyboard layout. The
        // order of the cases matters: those for an existing selection must precede the general
        // ones for the same key.
        switch (command && change.Printed != Key.None ? change.Printed : change.Key)
        {
            case Key.Left when from < to && !select:
                MoveCaret(from, false);
                break;
            case Key.Right when from < to && !select:
                MoveCaret(to, false);
                break;
            case Key.Left:
                MoveCaret(command ? WordStart(caret) : Before(caret), select);
                break;
            case Key.Right:
                MoveCaret(command ? WordEnd(caret) : After(caret), select);
                break;
            case Key.Up when MultiLine:
                MoveLine(1, select);
                break;
            case Key.Down when MultiLine:
                MoveLine(-1, select);
                break;
            case Key.Home:
                // Starts the search before the caret, so that a line break right after it isn't
                // found. In "ab\ncd" with the caret at 4, the break at 2 gives 3. If there is
                // none, -1 + 1 gives the start of the text.
                MoveCaret(command || !MultiLine ? 0 : value.LastIndexOf('\n', Math.Max(0, caret - 1)) + 1, select);
                break;
            case Key.End:
                int lineEnd = command || !MultiLine ? -1 : value.IndexOf('\n', caret);
                MoveCaret(lineEnd < 0 ? value.Length : lineEnd, select);
                break;
            case Key.Backspace when from < to:
            case Key.Delete when from < to:
                Replace(from, to, "");
                break;
            case Key.Backspace:
                Replace(command ? WordStart(caret) : Before(caret), caret, "");
                break;
            case Key.Delete:
                Replace(caret, command ? WordEnd(caret) : After(caret), "");
                break;
            case Key.A when command:
                SelectAll();
                break;
            case Key.C when command && from < to && Content != FieldContent.Password:
                Input.Clipboard = value[from..to];
                break;
            // Excludes read-only fields here already, since Replace would refuse the removal only
            // after the clipboard had been overwritten.
            case Key.X when command && from < to && Content != FieldContent.Password && !ReadOnly:
                Input.Clipboard = value[from..to];
                Replace(from, to, "");
                break;
            case Key.V when command:
                Write(Input.Clipboard);
                break;
            case Key.Return or Key.KeypadEnter when MultiLine:
                Write("\n");
                break;
            case Key.Return or Key.KeypadEnter:
                Submitted?.Invoke(value);
                if (!StaysAfterReturn)
                    Deactivate();
                break;
            case Key.Escape:
                Deactivate();
                break;
        }
    }

    void Write(string text)
    {
        var (from, to) = Selection;
        var taken = new System.Text.StringBuilder();
        // The selection will be replaced, so its length is available again. With a limit of 10, 8
        // characters and 3 of them selected, there is room for 5. Lengths are in UTF-16 units.
        int room = CharacterLimit > 0 ? CharacterLimit - (value.Length - (to - from)) : int.MaxValue;
        foreach (var letter in text.ReplaceLineEndings("\n").EnumerateRunes())
        {
            // Stops at whole runes, so a surrogate pair is never cut in half at the limit.
            if (taken.Length + letter.Utf16SequenceLength > room)
                break;
            // Refused characters are skipped and the rest is still taken: pasting "1a2" into an
            // integer field writes "12".
            if (Takes(letter, from + taken.Length, taken))
                taken.Append(letter);
        }
        if (taken.Length > 0)
            Replace(from, to, taken.ToString());
    }

    /// <summary>
    /// The place is the index the letter would get, and the builder holds what was accepted before
    /// it in the same input. Pasting "1.2.3" into an empty decimal field therefore gives "1.23".
    /// </summary>
    bool Takes(System.Text.Rune letter, int place, System.Text.StringBuilder before)
    {
        if (letter.Value == '\n')
            return MultiLine;
        if (letter.Value < ' ')
            return false;
        return Content switch
        {
            FieldContent.Integer => char.IsAsciiDigit((char)letter.Value) && letter.IsBmp || letter.Value == '-' && place == 0,
            FieldContent.Decimal => char.IsAsciiDigit((char)letter.Value) && letter.IsBmp || letter.Value == '-' && place == 0
                || letter.Value == '.' && !value.Contains('.') && !before.ToString().Contains('.'),
            FieldContent.LettersAndDigits => System.Text.Rune.IsLetterOrDigit(letter),
            _ => true,
        };
    }

    void Replace(int from, int to, string text)
    {
        // Backspace at the start and Delete at the end arrive here with an empty range, and must
        // not report a change.
        if (ReadOnly || from == to && text.Length == 0)
            return;
        value = string.Concat(value.AsSpan(0, from), text, value.AsSpan(to));
        mark = caret = from + text.Length;
        ShowText();
        ShowCaret();
        // Comes after all state and display updates, because listeners may set the text again.
        OnChange?.Invoke(this);
        Changed?.Invoke(value);
    }

    void MoveCaret(int place, bool select)
    {
        // Callers may pass any number, such as an index past the end.
        caret = Math.Clamp(place, 0, value.Length);
        if (!select)
            mark = caret;
        ShowCaret();
    }

    void MoveLine(int up, bool select)
    {
        if (Output.OrNull() is not { } output)
            return;
        // Goes one line height up or down from the caret and looks up the nearest index there.
        // Above the first line, it goes to the start of the text.
        var place = output.FindCaret(caret) + new Vector2(0, up * output.LineHeight);
        MoveCaret(place.Y > output.Rect.Max.Y ? 0 : output.FindIndex(place), select);
    }

    int FindIndex(Vector2 pixel) => Output.OrNull() is { } output ? output.FindIndex(output.Rect.ToLocal(pixel)) : 0;

    // A surrogate pair counts as one character.
    int Before(int place) => place > 1 && char.IsLowSurrogate(value[place - 1]) ? place - 2 : Math.Max(0, place - 1);

    /// <summary>
    /// With a surrogate pair at 1 and 2, this goes from 1 to 3, and Before goes from 3 back to 1.
    /// </summary>
    int After(int place) => place + 1 < value.Length && char.IsHighSurrogate(value[place]) ? place + 2 : Math.Min(value.Length, place + 1);

    int WordStart(int place)
    {
        // Skips separators first and then the word: in "foo, bar", this leads from 5 to 0, and
        // WordEnd from 3 to 8.
        while (place > 0 && !char.IsLetterOrDigit(value[place - 1]))
            place--;
        while (place > 0 && char.IsLetterOrDigit(value[place - 1]))
            place--;
        return place;
    }

    int WordEnd(int place)
    {
        while (place < value.Length && !char.IsLetterOrDigit(value[place]))
            place++;
        while (place < value.Length && char.IsLetterOrDigit(value[place]))
            place++;
        return place;
    }

    void ShowText()
    {
        if (Output.OrNull() is { } output)
        {
            output.Plain = true;
            // One dot per UTF-16 unit keeps the indices of the output equal to those of the value,
            // on which the caret and selection rely.
            output.Value = Content == FieldContent.Password ? new('•', value.Length) : value;
        }
        if (Placeholder.OrNull() is { } placeholder)
            placeholder.Enabled = value.Length == 0;
        // Has to follow the assignment above, since it measures the output.
        ScrollToCaret();
    }

    void ShowFrame()
    {
        if (Frame.OrNull() is { } frame)
            frame.Enabled = IsFocused;
    }

    void ShowCaret()
    {
        // Restarting the blink keeps the caret visible while it moves.
        blinkStart = Time.Real;
        blinkShown = true;
        ScrollToCaret();
        if (IsFocused)
            Input.SetTextInput(true, CaretPixel());
        Caret.OrNull()?.Rebuild();
    }

    /// <summary>Scrolls the text so that the caret is visible.</summary>
    void ScrollToCaret()
    {
        if (Output.OrNull() is not { } output || output.Rect.ParentRect is not { } window || !Object.IsLive)
            return;
        var shift = output.Rect.AnchoredPosition;
        var place = output.FindCaret(caret);
        if (MultiLine)
        {
            float half = output.LineHeight * 0.5f, hidden = MathF.Max(0, output.GetPreferredHeight(output.Rect.Width) - window.Height);
            float lowest = output.Rect.Min.Y - (place.Y - half), highest = output.Rect.Max.Y - (place.Y + half);
            // The inner clamp avoids empty space after the text has shrunk, and the outer one
            // brings the caret's line into view. The maximum keeps the limits in order, as
            // Math.Clamp throws if the lower one is greater.
            shift.Y = hidden == 0 ? 0 : Math.Clamp(Math.Clamp(shift.Y, 0, hidden), lowest, MathF.Max(lowest, highest));
        }
        else
        {
            float hidden = MathF.Max(0, output.PreferredWidth + CaretRoom - window.Width);
            float lowest = output.Rect.Min.X - place.X, highest = output.Rect.Max.X - CaretRoom - place.X;
            // With a rectangle from 0 to 200, a text 250 wide and the caret at its end, the
            // highest shift is 200 - 3 - 250 = -53, which shows the caret at 197.
            shift.X = hidden == 0 ? 0 : Math.Clamp(Math.Clamp(shift.X, -hidden, 0), lowest, MathF.Max(lowest, highest));
        }
        output.Rect.AnchoredPosition = shift;
    }

    Vector2 CaretPixel() => Output.OrNull() is { } output ? output.Rect.ToScreen(output.FindCaret(caret)) : Rect.ScreenPosition;
}

/// <summary>The characters that a text field accepts.</summary>
public enum FieldContent
{
    Anything,
    /// <summary>
    /// Takes ASCII digits, and a minus only at index 0. The text can also be empty or just "-", so
    /// code that parses it must expect that.
    /// </summary>
    Integer,
    Decimal,
    LettersAndDigits,

    /// <summary>Anything, displayed as dots and never copied to the clipboard.</summary>
    Password,
}

/// <summary>The caret and selection of a text field. Drawn over the text by a child that covers it.</summary>
public sealed class CaretGraphic : Graphic
{
    public required InputField Field { get; set; }

    public Color SelectionColor { get; set; } = Look.Accent.WithAlpha(0.35f);

    private protected override void Draw(Shape shape, float pixelsPerUnit)
    {
        if (!Field.IsFocused || Field.Output.OrNull() is not { } output)
            return;
        var (from, to) = Field.Selection;
        if (from < to)
            output.AddSelection(shape, from, to, SelectionColor.ToBytes());
        // Only the caret blinks, so the selection is drawn before this check.
        if (!Field.ShowsCaret)
            return;
        var place = output.FindCaret(Field.CaretPosition);
        // At least one pixel wide: at 0.25 pixels per unit, that takes 4 units.
        float width = MathF.Max(2, 1 / pixelsPerUnit), half = output.ShownSize * 0.6f;
        shape.AddQuad(place - new Vector2(0, half), place + new Vector2(width, half), default, default, Color.ToBytes(), ShapeKind.Plain);
    }
}
