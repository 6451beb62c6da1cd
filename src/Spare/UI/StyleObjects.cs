/*
 * Each component does its work once, in OnCreate, so changing a style property later has no effect
 * by itself. The text, button and graphic components pass their target to Styles.SetStyle, while
 * TextButton only finds its two targets and applies no style.
 */
using Pavuro.Client.UI;

namespace Pavuro.Spare;

// Components for templates that style their object when a copy is created. If the target isn't set, it is taken from the same object.

public class TextStyleBase : Component
{
    public Text? Text { get; set; }

    public TextStyle TextStyle { get; set; } = TextStyle.ButtonText;

    public ColorStyle ColorStyle { get; set; } = ColorStyle.White;

    /// <summary>
    /// The assignment inside the call keeps the found text in the property for later readers. A
    /// subclass that overrides this must call it, or the style isn't applied.
    /// </summary>
    protected override void OnCreate() => Styles.SetStyle(Text = Text.OrNull() ?? Get<Text>()!, TextStyle, ColorStyle);
}

public sealed class TextStyleObject : TextStyleBase;

/// <summary>For translated texts.</summary>
public sealed class TextStyleObjectLocalized : TextStyleBase;

public sealed class ButtonStyleObject : Component
{
    public Button? Button { get; set; }

    public ButtonStyle ButtonStyle { get; set; } = ButtonStyle.RegularButton;

    public ColorStyle ColorStyle { get; set; } = ColorStyle.LightBlue;

    public SoundStyle SoundStyle { get; set; } = SoundStyle.ButtonClick;

    protected override void OnCreate() => Styles.SetStyle(Button = Button.OrNull() ?? Get<Button>()!, ButtonStyle, ColorStyle, SoundStyle);
}

public sealed class ColorStyleObject : Component
{
    public Graphic? Graphic { get; set; }

    public ColorStyle ImageStyle { get; set; } = ColorStyle.White;

    protected override void OnCreate() => Styles.SetStyle(Graphic = Graphic.OrNull() ?? Get<Graphic>()!, ImageStyle);
}

/// <summary>A button and its text.</summary>
public sealed class TextButton : Component
{
    public Button? Button { get; set; }

    public Text? Text { get; set; }

    protected override void OnCreate()
    {
        // Unlike the components above, this searches below the object and includes inactive ones,
        // so a button that starts hidden is found. A target that is already set is kept.
        Button = Button.OrNull() ?? Object.GetBelow<Button>(includeInactive: true);
        Text = Text.OrNull() ?? Object.GetBelow<Text>(includeInactive: true);
    }
}
