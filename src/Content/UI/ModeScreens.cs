/*
 * Assembles the root overlay for the screens of a game mode. Create builds the window stack with
 * its blocker, input lock and safe area, fills in the controller's fields, and puts everything on
 * one root. Windows, notices and the caller's bottom objects live under a single box, which is
 * also the root of the stack. The private methods supply the black bars and the templates for the
 * tooltip and the frame rate.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.Inventory;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>What the screens of all modes have in common: the stack on which windows are put, popups, notices.</summary>
static class ModeScreens
{
    /// <summary>The root of a mode's screens.</summary>
    /// <param name="bottom">Always there, behind all windows.</param>
    internal static Overlay Create(string name, ModeControllerBase controller, ReadOnlySpan<SceneObject> bottom = default, params ReadOnlySpan<Component> others)
    {
        var blocker = new Picture("Blocker") { Anchor = Anchor.Centre, Components = { new ScaleToCanvasSize() }, Color = Look.Blocker, KeepAspect = false, CatchesPointer = true };
        blocker.SetActive(false);
        // Blocker and input lock both start switched off. The stack gets references to them, and
        // the lock must also be on the root to take part in the scene.
        var silence = new DisableInput { Enabled = false };
        var stack = new UIStack { Blocker = blocker, InputBlocker = silence };
        // Purchases ring.
        var ring = new AudioSource { Clip = Assets.Sound("interface/purchase"), PlaysOnStart = false };
        controller.UIStack = stack;
        controller.FpsCounterTemplate = FramesPerSecond();
        // The notices come first, so the objects from the caller lie in front of them.
        controller.StackBottom = new Box("StackBottom") { Anchor = Anchor.Fill, Children = { NoticeScreens.Areas() } };
        foreach (var thing in bottom)
            controller.StackBottom.Children.Add(thing);
        // One box is both given to the safe area and placed as the last child, in front of the
        // other content.
        var bars = BlackBars();
        var windows = new Box("Windows") { Anchor = Anchor.Fill, Components = { new SafeArea { BlackBars = bars } }, Children = { blocker, controller.StackBottom, bars } };
        stack.Root = windows;
        var root = new Overlay(name)
        {
            Components = { silence, new TextFieldInputSuppress(), stack, PopupScreens.Creator(), new ToolTipController { ToolTipTemplate = ToolTip() }, new NotificationController(), ring, new PurchaseSoundManager { PurchaseSound = ring } },
            Children = { windows },
        };
        foreach (var component in others)
            root.Components.Add(component);
        // The controller joins last, when its stack, templates and bottom are set and the other
        // components are already on the root.
        root.Components.Add(controller);
        return root;
    }

    /// <summary>Lie around the windows, out of sight where these fill the screen.</summary>
    static Box BlackBars()
    {
        // Each pivot is on the side facing the windows, so a bar extends outward from its edge.
        // The negative margins lengthen the left and right bars by 400 at both ends, which also
        // covers the corners.
        const float Thickness = 400;
        var bars = new Box("BlackBars")
        {
            Anchor = Anchor.Fill,
            Children =
            {
                new Picture("Left") { Anchor = Anchor.FillLeft with { Pivot = new(1, 0.5f) }, Width = Thickness, Margins = new(0, -Thickness) },
                new Picture("Right") { Anchor = Anchor.FillRight with { Pivot = new(0, 0.5f) }, Width = Thickness, Margins = new(0, -Thickness) },
                new Picture("Above") { Anchor = Anchor.FillTop with { Pivot = new(0.5f, 0) }, Height = Thickness },
                new Picture("Below") { Anchor = Anchor.FillBottom with { Pivot = new(0.5f, 1) }, Height = Thickness },
            },
        };
        // Setting color and aspect in one place keeps the four bars alike. KeepAspect has to be
        // off, or they couldn't stretch along their edges.
        foreach (var bar in bars.Children)
            (bar.Get<Image>()!.Color, bar.Get<Image>()!.KeepAspect) = (Color.Black, false);
        bars.SetActive(false);
        return bars;
    }

    static Panel ToolTip()
    {
        // Text is empty until the ToolTipUI fills it; long texts wrap at 360.
        var text = new Label("Text") { Text = "", Look = TextLook.Caption, Color = Look.Text, MaxWidth = 360 };
        var panel = new Panel("ToolTip") { Anchor = Anchor.Centre, Look = PanelLook.Bar, Padding = new(Look.Medium, Look.Small), Components = { new ToolTipUI { ToolTipText = text } }, Children = { text } };
        // It lies below the pointer, but nobody can touch it.
        ((Image)panel).CatchesPointer = false;
        return panel;
    }

    static Label FramesPerSecond()
    {
        var text = new Label("FramesPerSecond") { Text = "", Look = TextLook.Number, Color = Look.Accent, Anchor = Anchor.Top, Position = new(0, -Look.Small) };
        // The display sits on the label it writes to, so a copy of the label brings both along.
        text.Add(new FpsDisplay { Text = text });
        return text;
    }
}
