using Pavuro.Client.Flow;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>
/// The screens of a mode: a stack of windows, popups, notifications, and slots that modules fill. Play mode and edit mode have additional
/// slots.
/// </summary>
class ModeScreens
{
    readonly SharedWindows windows = new();
    readonly UIStack stack;
    readonly Box bottom;

    internal ModeScreens(string name)
    {
        var blocker = new Picture("Blocker") { Anchor = Anchor.Center, Components = { new ScaleToCanvasSize() }, Color = Look.Blocker,
            KeepAspect = false, ReceivesPointer = true };
        blocker.SetActive(false);
        var silence = new DisableInput { Enabled = false };
        bottom = new("StackBottom") { Anchor = Anchor.Fill };
        Bottom = new(bottom);
        var bars = BlackBars();
        var box = new Box("Windows") { Anchor = Anchor.Fill, Components = { new SafeArea { BlackBars = bars } },
            Children = { blocker, bottom, bars } };
        stack = new() { Root = box, Blocker = blocker, InputBlocker = silence };
        Root = new(name)
        {
            Components = { silence, new TextFieldInputSuppress(), stack, windows, PopupScreens.Creator(),
                new ToolTipController { ToolTipTemplate = PopupScreens.ToolTip() }, new NotificationController() },
            Children = { box },
        };
    }

    /// <summary>Controls the mode.</summary>
    internal required ModeControllerBase Controller { get; init; }

    /// <summary>Whether the player uses a touch screen.</summary>
    internal bool IsTouch { get; private protected init; }

    internal NotificationSlots Notices { get; } = new();

    /// <summary>Always visible, behind all windows.</summary>
    internal ScreenSlot Bottom { get; }

    /// <summary>Adds a component that lasts as long as the mode. Elements of the screens can find it above themselves.</summary>
    internal void Add(Component component) => Root.Components.Add(component);

    /// <summary>Finds a component that a previous module has added.</summary>
    internal T? Find<T>() where T : Component => Root.Get<T>();

    /// <summary>
    /// Adds a window that several screens can open with <see cref="SharedWindows"/>. By default it hides everything else.
    /// </summary>
    internal void AddWindow(SceneObject window, UIPushOption option = UIPushOption.HideAll | UIPushOption.InvisibleBlocker,
        UIGroupFlags group = UIGroupFlags.InventoryUI) => windows.Windows.Add(new(window, option, group));

    /// <summary>Lets all modules add their elements.</summary>
    internal SceneObject Fill(IEnumerable<ModuleContent> modules)
    {
        // On touch screens, the areas for touches cover the whole screen. Notifications are in front, because some can be tapped.
        Bottom.Add(Notices.Create(), at: IsTouch ? 70 : 0);
        foreach (var module in modules)
            FillFrom(module);
        (Controller.UIStack, Controller.StackBottom, Controller.FpsCounterTemplate) = (stack, bottom, FramesPerSecond());
        // Last, because it accesses the others as soon as it is created.
        Root.Components.Add(Controller);
        return Root;
    }

    private protected Overlay Root { get; }

    private protected virtual void FillFrom(ModuleContent module) => module.FillScreens(this);

    /// <summary>Bars around the windows. They are outside the screen if the windows fill it.</summary>
    static Box BlackBars()
    {
        const float Thickness = 400;
        var bars = new Box("BlackBars")
        {
            Anchor = Anchor.Fill,
            Children =
            {
                new Picture("Left") { Anchor = Anchor.FillLeft with { Pivot = new(1, 0.5f) }, Width = Thickness,
                    Margins = new(0, -Thickness) },
                new Picture("Right") { Anchor = Anchor.FillRight with { Pivot = new(0, 0.5f) }, Width = Thickness,
                    Margins = new(0, -Thickness) },
                new Picture("Above") { Anchor = Anchor.FillTop with { Pivot = new(0.5f, 0) }, Height = Thickness },
                new Picture("Below") { Anchor = Anchor.FillBottom with { Pivot = new(0.5f, 1) }, Height = Thickness },
            },
        };
        foreach (var bar in bars.Children)
            (bar.Get<Image>()!.Color, bar.Get<Image>()!.KeepAspect) = (Color.Black, false);
        bars.SetActive(false);
        return bars;
    }

    static Label FramesPerSecond()
    {
        // Small enough for the edge of the screen, where nothing else is.
        var text = new Label("FramesPerSecond") { Text = "", Look = TextLook.Caption with { Bold = true }, Color = Look.Accent,
            Anchor = Anchor.Top, Position = new(0, Look.Tiny) };
        text.Add(new FpsDisplay { Text = text });
        return text;
    }
}
