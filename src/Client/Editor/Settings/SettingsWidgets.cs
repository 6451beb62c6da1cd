using System.Globalization;

namespace Pavuro.Client.Editor;

/// <summary>Implemented above the widgets of a dialog: applies the new value.</summary>
public interface IHandleSettingChanged
{
    /// <param name="value">Null to remove the setting.</param>
    void OnSettingChanged(string key, object? value);
}

/// <summary>A widget for one setting.</summary>
public abstract class SettingsWidget : Component
{
    string key = "";

    /// <summary>Shows the name of the setting.</summary>
    public required Text Label { get; set; }

    /// <param name="text">The translated name.</param>
    protected void Begin(string key, string text)
    {
        this.key = key;
        Label.Value = text;
    }

    protected void Report(object? value) => FindAbove<IHandleSettingChanged>()?.OnSettingChanged(key, value);
}

/// <summary>
/// Shows the limit next to a setting's name as soon as the player enters a value beyond it. The value is corrected afterwards.
/// </summary>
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

/// <summary>A number that can be changed with a slider or entered as text.</summary>
public sealed class SettingsSlider : SettingsWidget
{
    LimitedName? name;
    float step = 1, least;
    float? none;
    (float Value, string Name)[] names = [];

    /// <summary>
    /// The last text. If the player doesn't change it, the value stays as it is, because the text can be a name or a rounded number.
    /// </summary>
    string shown = "";

    public required Slider Slider { get; set; }

    public required InputField InputField { get; set; }

    /// <param name="step">Values are multiples of this, or the ends of the range.</param>
    /// <param name="least">The minimum, except for <paramref name="none"/>.</param>
    /// <param name="none">The value that removes the setting.</param>
    /// <param name="names">Translated names for some values.</param>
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

    /// <summary>While the text is a name, the slider has the actual value.</summary>
    float Read(string written) =>
        Array.Exists(names, entry => entry.Name == written) ? Slider.Value : Digits.Read(written);

    void Check(float value) =>
        name!.Check(Round(value) == none ? Slider.Max : value, MathF.Max(Slider.Min, least), Slider.Max, Write);

    float Round(float value)
    {
        // Rounds halves to even. Uses double, so that multiples of 0.1 stay exact.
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

    /// <param name="isOptional">Whether an empty or blank text removes the setting. Such texts are names with a single line.</param>
    public void Initialize(string key, string text, string value, bool isOptional)
    {
        Begin(key, text);
        InputField.MultiLine = !isOptional;
        InputField.SetQuietly(value);
        InputField.Changed += written => Report(isOptional && string.IsNullOrWhiteSpace(written) ? null : written);
    }
}

/// <summary>One of several numbers with names.</summary>
public sealed class SettingsDropdown : SettingsWidget
{
    public required Dropdown Dropdown { get; set; }

    /// <param name="options">The values with their translated names.</param>
    public void Initialize(string key, string text, int value, (int Value, string Text)[] options)
    {
        Begin(key, text);
        Dropdown.Options = [.. options.Select(option => option.Text)];
        Dropdown.SetQuietly(Array.FindIndex(options, option => option.Value == value));
        Dropdown.Changed += index => Report(options[index].Value);
    }
}

/// <summary>A color, with transparency if it has a fourth component.</summary>
public sealed class SettingsColor : SettingsWidget
{
    const float MinAlpha = 0.1f;

    float[] color = [];

    // Set by the template.

    /// <summary>Red, green, blue, alpha.</summary>
    public Slider[] Channels { get; set; } = [];

    public required Image Preview { get; set; }

    /// <param name="faintest">Minimum alpha.</param>
    public void Initialize(string key, string text, float[] value, float darkest, float faintest = MinAlpha)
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
        // A new array, because the previous one may still be waiting to be sent.
        color = [.. color];
        color[channel] = value;
        Show();
        Report(color);
    }

    void Show() => Preview.Color = new(color[0], color[1], color[2], color.Length > 3 ? color[3] : 1);
}

/// <summary>A duration that can be changed with a slider, or entered as minutes and seconds.</summary>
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
