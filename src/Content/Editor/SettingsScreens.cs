/*
 * Builds the templates for the dialogs that change the settings of an object, and gathers them in
 * a SettingsFactory for the edit mode. Dialog() makes the empty frame, whose Widgets column takes
 * the single settings, and most of these are a caption above a widget, joined by Setting(). Each
 * template is a component that knows its own widgets, so a copy of its object is ready to be
 * initialized. OneOfEach() shows this path with sample values: it copies the frame, then copies
 * templates into it. Sounds() fills the same frame with tabs, slots and page buttons instead.
 */
using System.Numerics;
using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Client.UI;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The settings dialogs. They are narrow and at the side, so that the object stays visible.</summary>
static class SettingsScreens
{
    internal const float Width = 440;
    const float NumberWidth = 132;

    /// <summary>
    /// The dialog is built inside the lambda, so listing the samples costs nothing until one is
    /// shown.
    /// </summary>
    internal static IEnumerable<Sample> Samples => [new("Settings", static show => show.Open(OneOfEach()))];

    internal static void AddTo(EditModeScreens screens) => screens.Add(Factory());

    /// <summary>
    /// Each call builds a complete new set, including the whole class editor. The sample and the
    /// edit mode therefore share no templates.
    /// </summary>
    static SettingsFactory Factory() => new()
    {
        DialogTemplate = Dialog(), SliderTemplate = Number(), ToggleTemplate = Switch(), InputFieldTemplate = Writing(),
        TeamTemplate = Team(), ColorTemplate = Colors(), DurationTemplate = Duration(), SoundsTemplate = Sounds(),
        MessageTemplate = new Label("Message") { Text = "", Plain = true, Wraps = true, MaxWidth = Width, Align = Align.Left },
        RoleEditorTemplate = RoleEditorScreens.Editor(),
    };

    static SceneObject OneOfEach()
    {
        var factory = Factory();
        // Header, state and widgets are changed on a copy, so the template stays empty.
        var dialog = factory.DialogTemplate.Object.Copy().Get<SettingsBase>()!;
        // Otherwise it would look for the object that it belongs to.
        dialog.Enabled = false;
        dialog.HeaderText.Value = TM._("Game Objective: Eliminate the Oculus");
        Make(factory.SliderTemplate).Initialize("", TM._("Duration in seconds"), 12.5f, (0, 60), 0.1f);
        Make(factory.ToggleTemplate).Initialize("", TM._("Hide the lamp from players"), true);
        // The text mixes right-to-left Hebrew with Latin letters and an umlaut, which shows how
        // the field copes with both directions in one line.
        Make(factory.InputFieldTemplate).Initialize("", TM._("Text"), "שלום, Bartholomäus!", false);
        // One team of each state: None isn't selected, Yellow is.
        foreach (var team in (QBTeam[])[QBTeam.None, QBTeam.Yellow])
            Make(factory.TeamTemplate).Initialize("", team, isSelected: team == QBTeam.Yellow);
        Make(factory.ColorTemplate).Initialize("", TM._("Color"), [1, 0.7f, 0.2f], 0);
        Make(factory.DurationTemplate).Initialize("", TM._("Length of a round"), 300, (30, 3600));
        return dialog.Object;

        // Copies the template's whole object into the dialog's column and returns the component of
        // the same type from the copy. The template has that component, so the copy has it as
        // well.
        T Make<T>(T template) where T : Component => template.Object.Copy(dialog.Widgets).Get<T>()!;
    }

    static SettingsBase Dialog()
    {
        var header = new Label("Header") { Text = "", Look = TextLook.Header, Width = Width - 48, Wraps = true };
        // Stays empty here. Sounds() and OneOfEach() add their contents through
        // SettingsBase.Widgets.
        var widgets = new Column("Widgets") { Spacing = Look.Normal, Stretch = true, Width = Width };
        return new Panel("Settings")
        {
            Anchor = Anchor.Right, Position = new(-Look.Large, 0), Look = PanelLook.Dialog, Align = Align.TopLeft,
            Children = { header, widgets },
        }.WithCross().Add(new SettingsBase { HeaderText = header, Widgets = widgets });
    }

    /// <summary>As narrow as the other dialogs, because the speaker plays the sound under the pointer and should stay visible.</summary>
    static SoundInventoryController Sounds()
    {
        const int Columns = 2, Rows = 4;
        var dialog = Dialog();
        var pages = new Label("Pages") { Text = "", Look = TextLook.Number, Plain = true, Color = Look.FaintText };
        // Three tabs with two gaps fill the width exactly, one for each of the three categories in
        // SoundTemplates. A fourth category would need another divisor and another gap. The label
        // for the pages is shared with the page buttons below.
        var tabs = new Row("Tabs") { Spacing = Look.Small,
            Components = { new TabMenu { Pages = pages, TabTemplate = InventoryScreens.Tab((Width - 2 * Look.Small) / 3) } } };
        // Subtracts the single gap between two columns. With three columns, two gaps would have to
        // go before the division.
        var slots = new Grid("Slots") { CellSize = new((Width - Look.Small) / Columns, 84), Spacing = new(Look.Small), Columns = Columns };
        var turning = InventoryScreens.PageButtons(pages);
        dialog.Widgets.Children.Add(tabs);
        dialog.Widgets.Children.Add(slots);
        dialog.Widgets.Children.Add(turning);
        // The arguments are evaluated first, so the list of sounds and the InventoryController are
        // already on the dialog's object when this controller is added to it. A page has 2 × 4 = 8
        // slots, and SlotsPerPage has to match what the grid shows.
        return dialog.Object.Add(new SoundInventoryController
        {
            Dialog = dialog, ItemTemplate = Sound(), Sounds = dialog.Object.Add(SoundTemplates.Streamed()), SlotsPerPage = Columns * Rows,
            PageButtons = turning, Slots = dialog.Object.Add(new InventoryController { TabMenu = tabs.Get<TabMenu>(),
                Slots = slots.Add(new InventorySlots { SlotTemplate = InventoryScreens.Slot() }) }),
        });
    }

    static SoundViewItem Sound()
    {
        var (title, chosen) = (new Label("Title") { Text = "", Plain = true, Look = TextLook.Caption, Color = Look.Text },
            Pieces.Chosen());
        var (sound, wheel) = (new Picture("Sound") { Sprite = Assets.Texture("icons/sound"), Size = new(32) },
            new Picture("Loading") { Sprite = Assets.Texture("icons/spinner"), Size = new(32) });
        wheel.Add(new RotateLocal { AroundVector = Vector3.UnitZ, RotationSpeed = -240 });
        var explanation = new ToolTip();
        // The click looks for the item on the clicked button itself, so each copy of this template
        // answers for its own sound.
        return new PushButton("Sound")
        {
            // Long words of other languages need the space.
            Look = ButtonLook.Quiet, Anchor = Anchor.Fill, Padding = new(Look.Medium, Look.Small), Spacing = Look.Medium,
            Align = Align.Left, Components = { explanation },
            Children = { chosen, sound, wheel, title }, OnClick = button => button.Get<SoundViewItem>()?.OnClick(),
        }.Add(new SoundViewItem { Title = title, SelectedImage = chosen, SoundImage = sound, LoadingWheel = wheel, ToolTip = explanation });
    }

    internal static SettingsSlider Number()
    {
        var (label, slider, field) = (Caption(), new SliderBar("Slider") { FlexibleWidth = 1 },
            new TextField("Number") { Width = NumberWidth, CharacterLimit = 8, IsNumber = true });
        return Setting("Number", label, new Row("Row") { Spacing = Look.Medium, FlexibleWidth = 1, Children = { slider, field } })
            .Add(new SettingsSlider { Label = label, Slider = slider, InputField = field });
    }

    internal static SettingsToggle Switch()
    {
        // A switch brings its own label, so this is the one setting that finds its label below the
        // widget instead of making one with Caption().
        var toggle = new Switch("Switch") { Text = "" };
        return toggle.Add(new SettingsToggle { Label = toggle.GetBelow<Text>()!, Toggle = toggle });
    }

    static SettingsInputField Writing()
    {
        // The limit comes from ObjectSetting, so that the field accepts no more letters than
        // MaxLetters.
        var (label, field) =
            (Caption(), new TextField("Text") { Size = new(Width, 96), MultiLine = true, CharacterLimit = ObjectSetting.MaxLetters });
        return Setting("Text", label, field).Add(new SettingsInputField { Label = label, InputField = field });
    }

    static SettingsButton Team()
    {
        var (name, icon, outline) = (new Label("Name") { Text = "", Plain = true, FlexibleWidth = 1 },
            new Picture("Icon") { Size = new(32) }, Pieces.Chosen());
        var button = new PushButton("Team") { Height = 64, Children = { outline, icon, name } };
        return button.Add(new SettingsButton { Button = button, Label = name, Icon = icon, SelectedOutline = outline });
    }

    internal static SettingsDropdown Choice()
    {
        var (label, chooser) = (Caption(), new Chooser("Choice") { Width = Width });
        return Setting("Choice", label, chooser).Add(new SettingsDropdown { Label = label, Dropdown = chooser });
    }

    internal static SettingsColor Colors()
    {
        var label = Caption();
        var preview = new Picture("Preview") { Size = new(Width, 40), Radius = Look.SmallRadius, KeepAspect = false };
        var setting = Setting("Color", label, preview);
        var channels = new List<Slider>();
        // The order matters, because Channels passes the sliders on by index: red, green, blue,
        // then white. The color only tints the filled part of a bar. The bars are added after the
        // preview and so come below it.
        foreach (var color in (Color[])["#EF4444", "#22C55E", "#3B82F6", Color.White])
        {
            var bar = new SliderBar("Channel") { Width = Width };
            ((Slider)bar).Filled!.Get<Image>()!.Color = color;
            setting.Children.Add(bar);
            channels.Add(bar);
        }
        return setting.Add(new SettingsColor { Label = label, Preview = preview, Channels = [.. channels] });
    }

    internal static SettingsDuration Duration()
    {
        var (label, slider) = (Caption(), new SliderBar("Slider") { FlexibleWidth = 1 });
        TextField minutes = Part("Minutes"), seconds = Part("Seconds");
        return Setting("Duration", label,
            new Row("Row") { Spacing = Look.Small, FlexibleWidth = 1,
                Children = { slider, minutes, new Label("Colon") { Text = ":", Plain = true }, seconds } })
            .Add(new SettingsDuration { Label = label, Slider = slider, Minutes = minutes, Seconds = seconds });

        // Two characters for each field, so 99 is the highest number that fits.
        static TextField Part(string name) => new(name) { Width = 72, Content = FieldContent.Integer, CharacterLimit = 2 };
    }

    /// <summary>
    /// Returns the column and not a component, so that the caller can add the one that fits its
    /// widget.
    /// </summary>
    static Column Setting(string name, Label label, SceneObject widget) =>
        new(name) { Spacing = Look.Tiny, Stretch = true, Children = { label, widget } };

    static Label Caption() => new("Label") { Text = "", Look = TextLook.Caption };
}
