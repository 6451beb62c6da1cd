/*
 * Lays out a fixed gallery of interface widgets over a simple 3D scene. Build sets up sky, cameras
 * and light, then an overlay with three columns of panels and a dialog; the panel methods create
 * their widgets anew, and small helpers at the end shorten repeated settings. A second camera
 * renders a ball into the static preview texture, which PicturePanel shows as a picture, so the
 * two are linked through that field alone. Nothing here reacts to the widgets: what can be tried
 * out is their own behaviour.
 */
namespace Pavuro.Content;

/// <summary>Every widget in every state, in front of a sky, to check the interface at a glance.</summary>
static class WidgetScene
{
    /// <summary>The image of the second camera: a ball in front of nothing.</summary>
    static readonly RenderTexture preview = new(192, 192, samples: 4);

    internal static IEnumerable<SceneObject> Build()
    {
        // This and the sky are shared settings rather than objects of the scene. They are applied
        // when the caller starts to enumerate, before the first object comes out.
        Interface.KeyboardNavigation = true;
        Atmosphere.Sky = new Material("Sky");
        Atmosphere.Sky.SetColor("_TopColor", "#2F7FD6");
        Atmosphere.Sky.SetColor("_BottomColor", "#8FD3FF");
        Atmosphere.Sky.SetColor("_GroundColor", "#6BBF59");
        yield return new SceneObject("Camera") { Components = { new Camera() } };
        yield return new SceneObject("Sun") { Transform = { LocalAngles = new(48, 40, 0) },
            Components = { new Light { Kind = LightKind.Directional, Color = "#FFF0D0" } } };
        // Stands 300 units to the side, far from the main camera's subject, and 3 units in front
        // of the preview camera.
        yield return new SceneObject("Ball")
        {
            Transform = { LocalPosition = new(300, 0, 3) },
            Components = { new MeshFilter { Mesh = Shapes.Ball }, new MeshRenderer { SharedMaterial = new("Lit") { Color = "#E5484D" } } },
        };
        // Clears to a transparent colour instead of the sky, so the panel shows through around the
        // ball. The target is square, and at 24 degrees the view is about 1.28 units wide and high
        // at the ball's distance of 3.
        yield return new SceneObject("Preview")
        {
            Transform = { LocalPosition = new(300, 0, 0) },
            Components = { new Camera { Target = preview, Clear = CameraClear.Color, Background = Color.Clear,
                FieldOfView = 24, Depth = -1 } },
        };
        // Text placed in the world instead of the overlay, turned by 20 degrees to show it at an
        // angle. The value holds a line break, characters outside ASCII and a tag that is never
        // closed, so their treatment can be seen here as well.
        yield return new SceneObject("NameTag")
        {
            Transform = { LocalPosition = new(3.6f, -1.8f, 6), LocalAngles = new(0, 20, 0) },
            Components = { new TextMesh { Value = "Writing in the world\n2 × ∞ <b>", Size = 0.3f, Color = Look.Accent } },
        };
        yield return new Overlay("Widgets")
        {
            Children =
            {
                new Row("Columns")
                {
                    // The left and middle columns have fixed widths, and the right one takes what
                    // remains. On a narrow screen it is therefore the right column that shrinks
                    // first. The dialog is a sibling of this row, so it is placed against the
                    // overlay and takes no space from the columns.
                    Anchor = Anchor.Fill, Margins = Look.Huge, Spacing = Look.Large, Align = Align.Top,
                    Children =
                    {
                        new Column("Left") { Width = 600, Spacing = Look.Large, Stretch = true,
                            Children = { ButtonPanel(), FieldPanel() } },
                        new Column("Middle") { Width = 640, Spacing = Look.Large, Stretch = true,
                            Children = { TextPanel(), PicturePanel() } },
                        new Column("Right") { Spacing = Look.Large, FlexibleWidth = 1, Stretch = true,
                            Children = { ListPanel(), ChoicePanel() } },
                    },
                },
                QuitDialog(),
            },
        };
    }

    /// <summary>
    /// Three rows: the preset kinds, then plain, quiet and disabled ones, then icons. The last row
    /// mixes icons with and without text, since a button has to size itself for both.
    /// </summary>
    static Panel ButtonPanel() => new("Buttons")
    {
        Children =
        {
            new Label { Text = "Buttons", Look = TextLook.Header },
            new Row("Kinds") { Spacing = Look.Medium,
                Children = { Buttons.Accent("Play"), Buttons.Confirm("Save"), Buttons.Warning("Delete") } },
            new Row("More")
            {
                Spacing = Look.Medium,
                Children = { Buttons.Normal("Normal"), new PushButton("Quiet") { Text = "Quiet", Look = ButtonLook.Quiet, MinWidth = 180 },
                    Off(Buttons.Confirm("Disabled")) },
            },
            new Row("Icons")
            {
                Spacing = Look.Medium,
                Children =
                {
                    new PushButton("Chat") { Icon = Icon("chat"), Text = "Chat" },
                    new PushButton("Crown") { Icon = Icon("crown"), Look = ButtonLook.Accent },
                    new PushButton("Coin") { Icon = Icon("coin"), Look = ButtonLook.Confirm, Text = "1,250" },
                    new PushButton("Delete") { Icon = Icon("delete"), Look = ButtonLook.Quiet },
                },
            },
        },
    };

    /// <summary>
    /// Covers the states of a field: empty with a placeholder, filled with accented letters, hidden
    /// as a password, several lines and disabled. The story has a line break of its own and a long
    /// second line, and its height is fixed, so both kinds of breaking can be compared.
    /// </summary>
    static Panel FieldPanel() => new("Fields")
    {
        Children =
        {
            new Label { Text = "Fields", Look = TextLook.Header },
            new TextField("Name") { Placeholder = "Your name", FlexibleWidth = 1 },
            new TextField("Filled") { Value = "Zażółć gęślą jaźń", FlexibleWidth = 1 },
            new TextField("Password") { Value = "secret", Content = FieldContent.Password, FlexibleWidth = 1 },
            new TextField("Story") { Value = "Several lines of text,\nbroken where they end or where the field does.", MultiLine = true,
                Height = 120, FlexibleWidth = 1 },
            new TextField("Off") { Value = "Disabled", Interactable = false, FlexibleWidth = 1 },
        },
    };

    /// <summary>
    /// Goes through the text looks and the harder cases of layout. The long label mixes markup with
    /// wrapping, so a style may have to survive a line break. The centred one combines several
    /// alphabets, with Hebrew, which runs from right to left, followed by digits. The last has a
    /// fixed size of 260 by 40 in the title look, so BestFit has to do the fitting.
    /// </summary>
    static Panel TextPanel() => new("Texts")
    {
        Children =
        {
            new Label { Text = "Title", Look = TextLook.Title },
            new Label { Text = "Header", Look = TextLook.Header },
            new Label { Text =
                "Body text with <b>bold</b>, <i>slanted</i> and <color=#FFB224>coloured</color> words. It goes on until the line is full, and then on the next.", FlexibleWidth = 1 },
            new Label { Text = "A caption is smaller and fainter", Look = TextLook.Caption },
            new Label { Text = "Ελληνικά · Русский · Українська · עברית 12", FlexibleWidth = 1, Align = Align.Center },
            new Row("Numbers")
            {
                Spacing = Look.Huge,
                Children = { Number("∞"), Number("--:--"), Number("01:27"), Number("1 234 567"),
                    new Label { Text = "語", Look = TextLook.Number } },
            },
            new Label { Text = "This long line is made to fit", Look = TextLook.Title, BestFit = true, Size = new(260, 40),
                Align = Align.Center },
        },
    };

    /// <summary>
    /// Shows icons at sizes from 24 to 64, partial fills and text effects. The progress bar is a
    /// child that fills the track by its anchor, so its amount of 0.6 is a share of the track's
    /// width, whatever that turns out to be.
    /// </summary>
    static Panel PicturePanel() => new("Pictures")
    {
        Children =
        {
            new Row("Icons") { Spacing = Look.Normal,
                Children = { Small("health", 24), Small("chat", 24), Small("crown", 32), Small("cube", 32), Small("coin", 48),
                    Small("camera", 64) } },
            new Row("Rings")
            {
                Spacing = Look.Large,
                Children =
                {
                    Ring(0.15f), Ring(0.4f), Ring(0.7f), Ring(1),
                    new TextureView("Preview") { Texture = preview, Size = new(72) },
                    new Picture("Pie") { Size = new(56), Color = Look.Accent, Fill = FillKind.Radial, FillAmount = 0.65f, Radius = 28 },
                },
            },
            new Picture("Track")
            {
                Height = 16, FlexibleWidth = 1, Radius = 8, Color = Look.Inset,
                Children = { new Picture("Progress") { Anchor = Anchor.Fill, Radius = 8, Color = Look.Confirm, Fill = FillKind.Horizontal,
                    FillAmount = 0.6f } },
            },
            new Row("Effects")
            {
                Spacing = Look.Large,
                Children =
                {
                    With(new Label { Text = "Outline", Look = TextLook.Title },
                        new OutlineEffect { Distance = new(1.5f), Color = Color.Black }),
                    With(new Label { Text = "Shadow", Look = TextLook.Title }, new DropShadow { Distance = new(2, -3) }),
                    With(new Label { Text = "Gradient", Look = TextLook.Title },
                        new VerticalGradient { Top = "#FFE08A", Bottom = "#FF8A24" }),
                },
            },
        },
    };

    static Panel ListPanel()
    {
        var list = new ScrollBox("List") { Height = 300, FlexibleWidth = 1 };
        // Twenty entries are meant to be more than a height of 300 can show, so that there is
        // something to scroll. Entries go to Items of the box. The numbers fall by 73 each, from
        // 2027 for the first to 640 for the last, which keeps the list in descending order.
        for (int i = 1; i <= 20; i++)
        {
            list.Items.Add(new Panel($"Player {i}")
            {
                Look = PanelLook.Inset, Padding = 0,
                Children =
                {
                    new Row("Line")
                    {
                        FlexibleWidth = 1, Padding = new(Look.Medium, Look.Small), Spacing = Look.Medium, Align = Align.Left,
                        Children = { new Label { Text = $"{i}", Look = TextLook.Caption, Width = 32 },
                            new Label { Text = $"Player {i}", Plain = true, FlexibleWidth = 1 },
                            new Label { Text = $"{2100 - i * 73}", Look = TextLook.Number } },
                    },
                },
            });
        }
        return new("Scores") { Children = { new Label { Text = "A list that scrolls", Look = TextLook.Header }, list } };
    }

    /// <summary>
    /// Pairs working controls with disabled ones. The disabled check box is ticked and the disabled
    /// slider stands at 0.3, so it can be seen whether a value stays readable when the control is
    /// off.
    /// </summary>
    static Panel ChoicePanel() => new("Choices")
    {
        Align = Align.TopLeft,
        Children =
        {
            new Row("Checks")
            {
                Spacing = Look.Huge,
                Children = { new CheckBox("On") { Text = "On", Value = true }, new CheckBox("Off") { Text = "Off" },
                    new CheckBox("Disabled") { Text = "Disabled", Value = true, Interactable = false } },
            },
            new SliderBar("Volume") { Value = 0.6f, FlexibleWidth = 1 },
            new SliderBar("Off") { Value = 0.3f, FlexibleWidth = 1, Interactable = false },
            new Row("Choosers")
            {
                Spacing = Look.Medium,
                Children =
                {
                    new Chooser("Quality") { Options = ["Low", "Medium", "High"], Value = 1, Width = 240 },
                    new Chooser("None") { Options = ["One"], Width = 200, Interactable = false },
                },
            },
        },
    };

    /// <summary>
    /// Anchored to the bottom with a fixed size, and raised by Look.Large to keep clear of the
    /// edge.
    /// </summary>
    static Panel QuitDialog() => new("QuitDialog")
    {
        Anchor = Anchor.Bottom, Position = new(0, Look.Large), Size = new(460, 200), Look = PanelLook.Dialog,
        Children =
        {
            new Label("Question") { Text = "Leave this game?", Look = TextLook.Title },
            new Row("Answers") { Spacing = Look.Normal, Children = { Buttons.Confirm("Leave"), Buttons.Cancel("Stay") } },
            Buttons.Close(),
        },
    };

    /// <summary>
    /// Gives text the number look; it takes a string, so signs such as ∞ and --:-- can be shown
    /// too.
    /// </summary>
    static Label Number(string text) => new() { Text = text, Look = TextLook.Number };

    /// <summary>
    /// The icon's name also becomes the name of the object, and the size applies to both
    /// directions.
    /// </summary>
    static Picture Small(string icon, float size) => new(icon) { Sprite = Icon(icon), Size = new(size) };

    /// <summary>
    /// A radius of 28 is half the size of 56, which rounds the square into a circle. The inside is
    /// clear, so just the 6 wide border is seen, and the radial fill cuts it to a share of the
    /// turn: 0.4 leaves 144 degrees.
    /// </summary>
    static Picture Ring(float amount) => new("Ring")
    {
        Size = new(56), Radius = 28, BorderWidth = 6, EdgeColor = Look.Accent, Color = Color.Clear, Fill = FillKind.Radial,
        FillAmount = amount,
    };

    /// <summary>
    /// Changes the given button and returns the same one, so it can be used inside a list of
    /// children.
    /// </summary>
    static PushButton Off(PushButton button)
    {
        button.Interactable = false;
        return button;
    }

    /// <summary>
    /// Effects are components and not properties of a label, so they can't be set in its
    /// initializer. Like Off, this returns its argument to keep the call within a list.
    /// </summary>
    static Label With(Label label, Component effect)
    {
        label.Add(effect);
        return label;
    }

    /// <summary>
    /// Takes the name without its folder: "coin" loads "icons/coin".
    /// </summary>
    static Sprite? Icon(string name) => Assets.Texture("icons/" + name);
}
