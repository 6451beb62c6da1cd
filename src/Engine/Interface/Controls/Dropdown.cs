using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Lets the player select one of several texts from a list, which opens on a click.</summary>
public sealed class Dropdown : ClickControl
{
    const float EntryHeight = 48, MaxListHeight = 400;

    [Setting] int value = -1;
    [Setting] List<string> options = [];
    SceneObject? list;

    /// <summary>Shows the selected text.</summary>
    public Text? Caption { get; set; }

    /// <summary>Called after every change. Copies keep it.</summary>
    public Action<Dropdown>? OnChange { get; set; }

    /// <summary>For listeners that are added and removed while the game runs.</summary>
    public event Action<int>? Changed;

    /// <summary>Assign a new list to change the options.</summary>
    public List<string> Options
    {
        get => options;
        set
        {
            options = value;
            SetQuietly(this.value);
        }
    }

    /// <summary>The index of the selected text, or -1.</summary>
    public int Value
    {
        get => value;
        set
        {
            int before = this.value;
            SetQuietly(value);
            if (this.value == before)
                return;
            OnChange?.Invoke(this);
            Changed?.Invoke(this.value);
        }
    }

    public bool IsOpen => list != null;

    /// <summary>The one whose list is open.</summary>
    internal static Dropdown? Opened { get; private set; }

    public void SetQuietly(int value)
    {
        this.value = Math.Clamp(value, -1, options.Count - 1);
        ShowValue();
    }

    public void Open()
    {
        if (IsOpen || options.Count == 0)
            return;
        float height = MathF.Min(MaxListHeight, options.Count * EntryHeight + 2 * Look.Small);
        var entries = new ScrollBox("Entries") { FlexibleWidth = 1, FlexibleHeight = 1 };
        entries.Content.Spacing = 0;
        for (int i = 0; i < options.Count; i++)
            entries.Items.Add(MakeEntry(i));
        var panel = new Panel("List") { Look = PanelLook.Dialog, Padding = Look.Small, Anchor = Anchor.TopLeft,
            Size = new(Rect.Width, height), Children = { entries } };
        // A click outside the list only closes it.
        var blocker = new Picture("Dropdown") { Anchor = Anchor.Fill, Color = Color.Clear, ReceivesPointer = true, Children = { panel } };
        blocker.Add(new OutsideArea { Dropdown = this });
        list = blocker;
        Opened = this;
        Rect.Topmost.Object.Children.Add(blocker);
        KeyboardNavigator.LeadTo(panel);

        // Below the field, or above it if there is no space below.
        Vector2 lower = Rect.ToScreen(Rect.Min), upper = Rect.ToScreen(new(Rect.Min.X, Rect.Max.Y));
        float gap = Look.Tiny * Rect.PixelsPerUnit, length = height * panel.Rect.PixelsPerUnit;
        bool above = lower.Y - gap - length < 0 && upper.Y + gap + length <= Screen.Height;
        panel.Rect.ScreenPosition = above ? upper + new Vector2(0, gap + length) : lower - new Vector2(0, gap);
    }

    public void Close()
    {
        list.OrNull()?.Destroy();
        list = null;
        if (ReferenceEquals(Opened, this))
            Opened = null;
    }

    protected internal override void OnCreate() => ShowValue();

    protected internal override void OnDisable()
    {
        Close();
        base.OnDisable();
    }

    internal override void Act()
    {
        Open();
        NotifyUse();
    }

    PushButton MakeEntry(int index)
    {
        var entry = new PushButton(options[index])
        {
            Text = options[index], Look = index == value ? ButtonLook.Normal : ButtonLook.Quiet, Height = EntryHeight, Align = Align.Left,
            Padding = new(Look.Medium, 0),
            OnClick = _ =>
            {
                Close();
                Value = index;
            },
        };
        // The keyboard starts at the current value.
        ((Button)entry).IsMain = index == value;
        return entry;
    }

    void ShowValue()
    {
        if (Caption.OrNull() is { } caption)
            caption.Value = value >= 0 && value < options.Count ? options[value] : "";
    }

    /// <summary>Not a button, because the keyboard could select that.</summary>
    sealed class OutsideArea : Component, IPointerClick
    {
        public required Dropdown Dropdown { get; set; }

        public void OnPointerClick(PointerEvent e) => Dropdown.Close();
    }
}
