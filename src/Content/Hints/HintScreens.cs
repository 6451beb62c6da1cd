/*
 * Builds the pieces of interface that hints consist of: lines of words and keys, framed windows
 * that fade, popups with a button to skip them, and the bubble with its tail. Window is the base
 * of most: it puts content, a CanvasGroup and a fader on a framed panel. Message and Popup add
 * their own component to that panel and hand it the same fader, and the popups about the camera
 * and movement pass their rows to Popup. AddTo registers the activator and the bubble controller
 * with the screens of a mode. The class keeps no state but the shared look.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Hints;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Hints for new players: bubbles beside objects, and lines and keys at the edge of the screen.</summary>
static class HintScreens
{
    const float TailSize = 26, SkipSize = 36, Frame = 2, FadeSeconds = 0.4f;

    /// <summary>
    /// A changed copy, so other dialogs keep their own look. The color is opaque because the
    /// bubble's tail lies behind the panel and would otherwise shine through.
    /// </summary>
    static readonly PanelLook look = PanelLook.Dialog with { Color = Look.Panel.WithAlpha(1), Edge = Look.Accent, Spacing = Look.Normal };

    /// <summary>
    /// The samples hold functions, so nothing is built until one of them is opened. A message
    /// starts without words, which is why its sample also sets a text on the finished window.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
    [
        new("Hint", () => Message(Anchor.Center, default).Object, UIPushOption.None,
            static window => window.Get<FirstTimeEventMessage>()!.SetText(TM._("{Escape} menu and all keys"))),
        new("Keys to fly", () => Flying().Object, UIPushOption.None),
        new("Looking around", () => LookingAround().Object, UIPushOption.None),
        new("Welcome", Welcome, UIPushOption.None), new("Skip a hint", SkipQuestion, UIPushOption.Blocking),
    ];

    /// <summary>Adds the components that choose and show hints, in every mode.</summary>
    internal static void AddTo(ModeScreens screens)
    {
        screens.Add(new FirstTimeElementActivator { FirstTimeSkipPopup = SkipQuestion(),
            Moments = [screens.Notices.Middle.Area, screens.Notices.Standing.Area] });
        // The pattern matches only play screens with touch. In the other modes the bubble keeps
        // catching the pointer.
        screens.Add(new TextBubbleController { BubbleLifeTime = FadeSeconds,
            TextBubbleTemplate = Bubble(givesWay: screens is PlayModeScreens { IsTouch: true }),
            TextTemplate = new Label("Words") { Text = "", Plain = true } });
    }

    /// <param name="text">In the format of <see cref="HintText"/>.</param>
    internal static Row Line(string text) => new("Line")
    {
        Spacing = Look.Small,
        Components = { new HintText { Text = text, WordsTemplate = new Label("Words") { Text = "", Plain = true, Wraps = false },
            KeyTemplate = Pieces.KeyCap("") } },
    };

    /// <summary>On the corner of a hint.</summary>
    internal static PushButton Skip()
    {
        // The pivot in the middle puts the center of the button, not its edge, near the panel's
        // corner. The position then moves it 2 units inwards on both axes.
        var skip = new PushButton("Skip")
        {
            Size = new(SkipSize), Padding = 0, Anchor = Anchor.TopRight with { Pivot = new(0.5f) }, Position = new(-2),
            Components = { new ToolTip { Text = TM.N_("Skip") } }, Children = { new Sign("Cross", Strokes.Cross) { Size = new(20) } },
        };
        // Half the side makes the square a circle: 36 / 2 = 18.
        skip.Get<Image>()!.Radius = SkipSize / 2;
        return skip;
    }

    /// <summary>
    /// For hints that should close with a labeled button. Callers set it as the SkipElement, and
    /// PointAt then leaves out the cross from Skip.
    /// </summary>
    internal static PushButton GotIt(string text = "Got it") => Buttons.Normal(text);

    /// <summary>Invites the player to the tutorial about cubes.</summary>
    internal static SceneObject Invitation()
    {
        // Both buttons exist before the row, because they are its children and the component needs
        // them too. Add returns the component, so Object leads back to the row.
        var (accept, decline) = (Buttons.Accent("Show me"), Buttons.Normal("I know how"));
        return new Row("Answers") { Spacing = Look.Normal, Children = { accept, decline } }
            .Add(new CubeTutorialInvitation { Accept = accept, Decline = decline }).Object;
    }

    /// <summary>A line that disappears by itself.</summary>
    internal static FirstTimeEventMessage Message(Anchor anchor, System.Numerics.Vector2 position)
    {
        // The line starts empty. The component keeps its HintText, through which the words are set
        // later, so one template serves for different texts.
        var line = Line("");
        var (fader, panel) = Window("Message", anchor, position, line);
        return panel.Add(new FirstTimeEventMessage { Fader = fader, Message = line.Get<HintText>()! });
    }

    /// <summary>At the edge of the screen, so that the object that the player is working on stays visible.</summary>
    internal static (FirstTimeFadeHandler Fader, Panel Panel) Window(string name, Anchor anchor, System.Numerics.Vector2 position,
        params ReadOnlySpan<SceneObject> content)
    {
        // The group goes on the panel and the fader holds the same instance, so a fade concerns
        // the frame together with its content.
        var group = new CanvasGroup();
        var fader = new FirstTimeFadeHandler { CanvasGroup = group };
        var panel = Framed(name);
        (panel.Anchor, panel.Position) = (anchor, position);
        panel.Add(group);
        panel.Add(fader);
        foreach (var part in content)
            panel.Children.Add(part);
        return (fader, panel);
    }

    /// <summary>At the top, with a button to close it.</summary>
    internal static FirstTimeEventPopup Popup(string name, params ReadOnlySpan<SceneObject> content)
    {
        // Positions count upwards, so a negative y moves the popup down from the top edge.
        var (fader, panel) = Window(name, Anchor.Top, new(0, -Look.Large), content);
        var skip = Skip();
        // Added after the content, so that it is the last child and isn't covered by the rows.
        panel.Children.Add(skip);
        return panel.Add(new FirstTimeEventPopup { Fader = fader, SkipButton = skip });
    }

    internal static FirstTimeEventPopup LookingAround()
    {
        // The same icon twice and in the same size, once in the confirm color. Only the plain one
        // starts visible, and the component below receives both as its active and inactive image.
        var (held, free) = (Pieces.Icon("mouse-right", Look.Confirm, size: 56), Pieces.Icon("mouse-right", size: 56));
        held.SetActive(false);
        var popup = Popup("LookAround", new Row("Line") { Spacing = Look.Normal,
            Children = { held, free, new Label { Text = "Hold the right mouse button and look around.", Wraps = false } } });
        popup.Object.Components.Add(new FirstTimeSystemPopupCamera { ActiveImage = held, InActiveImage = free });
        return popup;
    }

    internal static FirstTimeEventPopup Flying()
    {
        // Created before the popup, because Key enters each key into its ControlImages while the
        // row is being built. It joins the panel only afterwards, when it knows all four keys.
        var movement = new FirstTimeSystemPopupMovement();
        var popup = Popup("Fly", new Row("Line") { Spacing = Look.Large,
            Children = { new Label { Text = "Now fly:", Wraps = false }, Block(movement, PavuroControls.EditMoveForward,
                PavuroControls.EditMoveLeft, PavuroControls.EditMoveBackwards, PavuroControls.EditMoveRight) } });
        popup.Object.Components.Add(movement);
        return popup;
    }

    internal static FirstTimeEventPopup Rising()
    {
        // Collects its two keys in the same way as in Flying. Key accepts it because it is also a
        // FirstTimeSystemPopupMovement.
        var movement = new FirstTimeSystemPopupMovementHeight();
        var popup = Popup("Rise", new Row("Line") { Spacing = Look.Medium,
            Children =
            {
                Key(movement, PavuroControls.EditMoveUp), new Label { Text = "up", Wraps = false },
                new Box("Gap") { Size = new(Look.Normal, 1) },
                Key(movement, PavuroControls.EditMoveDown), new Label { Text = "down", Wraps = false },
            } });
        popup.Object.Components.Add(movement);
        return popup;
    }

    /// <summary>Greets the player and shows the movement keys.</summary>
    internal static SceneObject Welcome()
    {
        // Empty at first: the component on the label gets the label itself as the text to fill in.
        // This window comes from Window, not Popup, so it has no skip button. FillPlay lets the
        // movement keys close it instead. The keys get null for the movement, so they are plain
        // caps without marks.
        var name = new Label("Name") { Text = "", Plain = true, Look = TextLook.Header };
        name.Add(new FirstTimePlayModeWelcome { WelcomeText = name });
        // Below the player's feet.
        return Window("Welcome", Anchor.Bottom, new(0, Look.Large), new Row("Controls")
        {
            Spacing = 40,
            Children =
            {
                name, How(Block(null, PavuroControls.MoveForward, PavuroControls.MoveLeft, PavuroControls.MoveBackwards,
                    PavuroControls.MoveRight), TM.N_("walk")),
                How(Key(null, PavuroControls.Jump), TM.N_("jump")), How(Pieces.Icon("mouse", size: 56), TM.N_("look around")),
            },
        }).Panel;

        // The text serves both as the row's name and as its label.
        static Row How(SceneObject keys, string text) =>
            new(text) { Spacing = Look.Medium, Children = { keys, new Label { Text = text, Wraps = false } } };
    }

    /// <summary>
    /// Both buttons name their target only by type, so the FirstTimeEventSkipPopup has to stay on
    /// this panel. The back button is tied to Cancel, so leaving that way keeps the hint.
    /// </summary>
    static SceneObject SkipQuestion()
    {
        var yes = Buttons.Accent("Skip").Calls<FirstTimeEventSkipPopup>(question => question.Ok());
        var no = Buttons.Cancel("Cancel").Calls<FirstTimeEventSkipPopup>(question => question.Cancel());
        return new Panel("SkipHint")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog,
            Components = { new FirstTimeEventSkipPopup(), new BackButtonHandler { InvokedButton = no } },
            Children =
            {
                new Label("Header") { Text = "Skip it?", Look = TextLook.Title }, new Label { Text = "This hint won't come back." },
                new Row("Answers") { Spacing = Look.Normal, Children = { yes, no } },
            },
        };
    }

    /// <summary>The tail is behind the panel, so that only one corner of it is visible.</summary>
    /// <param name="givesWay">Lets touches through, because players with a touch screen turn the view by swiping anywhere.</param>
    static SceneObject Bubble(bool givesWay)
    {
        // A square turned by 45 degrees: with a side of 26 its diagonal is about 36.8, so a corner
        // reaches some 18 units from the center. The color equals the edge of the panel, so the
        // tail looks like part of the frame.
        var tail = new Picture("Tail") { Anchor = Anchor.Center, Size = new(TailSize), Color = Look.Accent, Radius = 4,
            Transform = { LocalAngles = new(0, 0, 45) } };
        var (group, body) = (new CanvasGroup(), Framed("Body"));
        ((Image)body).ReceivesPointer = !givesWay;
        // The group is on the column around both parts, so that tail and body fade together. The
        // tail comes first among the children because later ones are drawn over it.
        return new Column("Hint") { Anchor = Anchor.Center, Components = { group }, Children = { tail, body } }.Add(
            new TextBubble { Bubble = body, Tail = tail, FadeGroup = group }).Object;
    }

    /// <summary>Catches clicks, so that players who miss its button don't change the ground behind it.</summary>
    static Panel Framed(string name)
    {
        var panel = new Panel(name) { Look = look, Padding = new(Look.Large, Look.Normal) };
        ((Image)panel).BorderWidth = Frame;
        return panel;
    }

    /// <summary>Arranged as on a keyboard.</summary>
    static Column Block(FirstTimeSystemPopupMovement? movement, PavuroControls above, params ReadOnlySpan<PavuroControls> below)
    {
        // The keys of the lower row appear in the order in which they are passed, so callers give
        // left, backwards, right. They are also entered into the movement before the key above
        // them.
        var row = new Row("Below") { Spacing = Look.Tiny };
        foreach (var control in below)
            row.Children.Add(Key(movement, control));
        return new("Keys") { Spacing = Look.Tiny, Align = Align.Center, Children = { Key(movement, above), row } };
    }

    /// <summary>Turns green once it has been used.</summary>
    static Panel Key(FirstTimeSystemPopupMovement? movement, PavuroControls control)
    {
        var key = Pieces.KeyCap(KeyNames.Of(control));
        // Without a movement to follow, as in Welcome, the cap needs no mark.
        if (movement == null)
            return key;
        var mark = new Picture("Used") { Anchor = Anchor.Fill, Color = Look.Confirm, Radius = Look.SmallRadius, KeepAspect = false };
        // Hidden until the control has been used.
        mark.SetActive(false);
        key.Children.Add(mark);
        // Puts the mark behind the key's letters, which it would cover as the last child. This
        // works only after it has been added to the key.
        mark.SiblingIndex = 0;
        // The link between the control and its mark: the movement component finds here what to
        // show for which control.
        movement.ControlImages.Add(new() { Key = control, Control = key.Get<Image>(), CheckMark = mark });
        return key;
    }
}
