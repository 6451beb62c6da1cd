using System.Globalization;

namespace Pavuro.Client.Editor;

/// <summary>Found above the widgets of a dialog: takes what the player has set.</summary>
public interface IHandleSettingChanged
{
    /// <param name="value">Null: the setting is to go.</param>
    void OnSettingChanged(string key, object? value);
}

/// <summary>A widget that is tied to one setting.</summary>
public abstract class SettingsWidget : Component
{
    string key = "";

    /// <summary>Says what is set.</summary>
    public required Text Label { get; set; }

    /// <param name="text">Translated.</param>
    protected void Begin(string key, string text)
    {
        this.key = key;
        Label.Value = text;
    }

    protected void Report(object? value) => FindAbove<IHandleSettingChanged>()?.OnSettingChanged(key, value);
}

/// <summary>What is written beyond the limits of a setting is corrected. Its name says so, from the first such digit on.</summary>
/// <param name="label">Shows the name.</param>
sealed class LimitedName(Text label)
{
    readonly string name = label.Value;
    readonly Color color = label.Color;

    internal void Check(float written, float least, float most, Func<float, string> write)
    {
        label.Value = written > most ? TM.GetTextWithValues("{0}: at most {1}", name, write(most))
            : written < least ? TM.GetTextWithValues("{0}: at least {1}", name, write(least))
            : name;
        label.Color = written > most || written < least ? Look.Accent : color;
    }
}

/// <summary>A number, to drag or to write.</summary>
public sealed class SettingsSlider : SettingsWidget
{
    LimitedName? name;
    float step = 1, least;
    float? none;
    (float Value, string Name)[] names = [];

    /// <summary>Who has only looked at it leaves the number as it is, of which this may be a name or no more than the beginning.</summary>
    string shown = "";

    public required Slider Slider { get; set; }

    public required InputField InputField { get; set; }

    /// <param name="step">Values are whole multiples of it, or the ends of the range.</param>
    /// <param name="least">Less than that it can only be when it is <paramref name="none"/>.</param>
    /// <param name="none">Stands for no value.</param>
    /// <param name="names">Translated.</param>
    public void Initialize(string key, string text, float value, (float Min, float Max) range, float step = 1,
        float least = float.NegativeInfinity, float? none = null,
        params (float Value, string Name)[] names)
    {
        Begin(key, text);
        (this.step, this.least, this.none, this.names) = (step, least, none, names);
        (Slider.Max, Slider.Min) = (range.Max, range.Min);
        Slider.SetQuietly(value);
        Show(value);
        name = new(Label);
        Slider.Changed += moved =>
        {
            Check(moved);
            Set(moved);
        };
        InputField.Changed += written => Check(Read(written));
        InputField.EndedEdit += written =>
        {
            if (written != shown)
                Set(Read(written));
        };
    }

    /// <summary>Whatever he has written meanwhile, a name is no other number.</summary>
    float Read(string written) =>
        Array.Exists(names, entry => entry.Name == written) ? Slider.Value : Digits.Read(written);

    void Check(float value) =>
        name!.Check(Round(value) == none ? Slider.Max : value, MathF.Max(Slider.Min, least), Slider.Max, Write);

    float Round(float value)
    {
        // Halves go to the even neighbour. In double, so that a tenth stays one.
        value = Math.Clamp((float)(Math.Round(value / (double)step) * (double)(decimal)step), Slider.Min, Slider.Max);
        return value == none || value >= least ? value : none is { } nothing && value < least / 2 ? nothing : least;
    }

    void Set(float value)
    {
        value = Round(value);
        Slider.SetQuietly(value);
        Show(value);
        Report(value == none ? null : value);
    }

    void Show(float value) => InputField.SetQuietly(shown = Write(value));

    string Write(float value) =>
        Array.Find(names, entry => entry.Value == value).Name ?? value.ToString("0.###", CultureInfo.InvariantCulture);
}

public sealed class SettingsToggle : SettingsWidget
{
    public required Toggle Toggle { get; set; }

    public void Initialize(string key, string text, bool value)
    {
        Begin(key, text);
        Toggle.SetQuietly(value);
        Toggle.Changed += isOn => Report(isOn);
    }
}

public sealed class SettingsInputField : SettingsWidget
{
    public required InputField InputField { get; set; }

    /// <param name="isOptional">Without a text, or with blanks alone, there is no such setting. It is a name, of one line.</param>
    public void Initialize(string key, string text, string value, bool isOptional)
    {
        Begin(key, text);
        InputField.MultiLine = !isOptional;
        InputField.SetQuietly(value);
        InputField.Changed += written => Report(isOptional && string.IsNullOrWhiteSpace(written) ? null : written);
    }
}

/// <summary>One of several numbers, each of which has a name.</summary>
public sealed class SettingsDropdown : SettingsWidget
{
    public required Dropdown Dropdown { get; set; }

    /// <param name="options">Translated.</param>
    public void Initialize(string key, string text, int value, (int Value, string Text)[] options)
    {
        Begin(key, text);
        Dropdown.Options = [.. options.Select(option => option.Text)];
        Dropdown.SetQuietly(Array.FindIndex(options, option => option.Value == value));
        Dropdown.Changed += index => Report(options[index].Value);
    }
}

/// <summary>A color, and how much can be seen through it where it has a fourth part.</summary>
public sealed class SettingsColor : SettingsWidget
{
    const float FaintestAlpha = 0.1f;

    float[] color = [];

    // The template names these.

    /// <summary>Red, green, blue, alpha.</summary>
    public Slider[] Channels { get; set; } = [];

    public required Image Preview { get; set; }

    /// <param name="faintest">The least alpha.</param>
    public void Initialize(string key, string text, float[] value, float darkest, float faintest = FaintestAlpha)
    {
        Begin(key, text);
        color = [.. value];
        for (int i = 0; i < Channels.Length; i++)
        {
            int channel = i;
            var slider = Channels[i];
            slider.Object.SetActive(i < color.Length);
            if (i >= color.Length)
                continue;
            slider.Max = 1;
            slider.Min = i < 3 ? darkest : faintest;
            slider.SetQuietly(color[i]);
            slider.Changed += part => Set(channel, part);
        }
        Show();
    }

    void Set(int channel, float value)
    {
        // A new one: the old one may still be on its way.
        color = [.. color];
        color[channel] = value;
        Show();
        Report(color);
    }

    void Show() => Preview.Color = new(color[0], color[1], color[2], color.Length > 3 ? color[3] : 1);
}

/// <summary>A length of time, to drag or to write in minutes and seconds.</summary>
public sealed class SettingsDuration : SettingsWidget
{
    public required Slider Slider { get; set; }

    public required InputField Minutes { get; set; }

    public required InputField Seconds { get; set; }

    int shown;

    public void Initialize(string key, string text, int seconds, (float Min, float Max) range)
    {
        Begin(key, text);
        (Slider.Max, Slider.Min) = (range.Max, range.Min);
        Slider.SetQuietly(seconds);
        Show(seconds);
        var name = new LimitedName(Label);
        Slider.Changed += value =>
        {
            Set((int)value);
            Check();
        };
        foreach (var field in (InputField[])[Minutes, Seconds])
        {
            field.Changed += _ => Check();
            field.EndedEdit += _ =>
            {
                if (Written == shown)
                    Show(shown);
                else
                    Set((int)Math.Clamp(Written, (long)Slider.Min, (long)Slider.Max));
            };
        }

        void Check() =>
            name.Check(Written, Slider.Min, Slider.Max, static limit => $"{(int)limit / 60}:{(int)limit % 60:00}");
    }

    static int Number(InputField field) =>
        int.TryParse(field.Value, CultureInfo.InvariantCulture, out int number) ? Math.Max(0, number) : 0;

    long Written => 60L * Number(Minutes) + Number(Seconds) % 60;

    void Set(int seconds)
    {
        Slider.SetQuietly(seconds);
        Show(seconds);
        Report(seconds);
    }

    void Show(int seconds)
    {
        shown = seconds;
        Minutes.SetQuietly((seconds / 60).ToString(CultureInfo.InvariantCulture));
        Seconds.SetQuietly((seconds % 60).ToString("00", CultureInfo.InvariantCulture));
    }
}
