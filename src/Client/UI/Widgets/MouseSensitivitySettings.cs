using System.Globalization;
using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>
/// A slider and a field for the mouse's speed. The middle of the slider leaves the mouse as it is; the upper half makes it up to
/// <see cref="MaxModifier"/> times as fast, the lower half up to <see cref="MinModifier"/> times as slow.
/// </summary>
public sealed class MouseSensitivitySettings : Component
{
    const float MiddleValue = 50;

    float mouseSensitivity = 1;

    public required Slider Slider { get; set; }

    public required InputField InputField { get; set; }

    /// <summary>Steps of the slider's value.</summary>
    public float Interval { get; set; } = 1;

    public float MaxModifier { get; set; } = 5;

    public float MinModifier { get; set; } = 5;

    /// <summary>The slider moves: shown, but not in force before it is let go.</summary>
    public void SliderValueChanged() => Show(Slider.Value);

    public void InputFieldValueChanged()
    {
        Show(Digits.Read(InputField.Value));
        SyncMouseSensitivity();
    }

    /// <summary>Puts the value in force and tells the server.</summary>
    public void SyncMouseSensitivity()
    {
        QBInputWrapper.MouseSensitivityModifier = mouseSensitivity;
        QBGameControllerBase.GameOrNone?.OperationRequestSender.SetMouseSensitivity(mouseSensitivity);
    }

    public float CalculateMouseSensitivityValueFromValue(float value) => value switch
    {
        MiddleValue => 1,
        < MiddleValue => 1 / ((1 - value / MiddleValue) * (MinModifier - 1) + 1),
        _ => (value - MiddleValue) / MiddleValue * (MaxModifier - 1) + 1,
    };

    public float CalculateSliderValueFromMouseSensitivityValue(float factor) => factor switch
    {
        1 => MiddleValue,
        < 1 => (1 - (1 / factor - 1) / (MinModifier - 1)) * MiddleValue,
        _ => (factor - 1) / (MaxModifier - 1) * MiddleValue + MiddleValue,
    };

    /// <summary>To the nearest step within the slider's range; halves go to the even one.</summary>
    public float RoundValue(float value) => Math.Clamp(MathF.Round(value / Interval) * Interval, Slider.Min, Slider.Max);

    protected override void Start()
    {
        Slider.Changed += _ => SliderValueChanged();
        Slider.Released += _ => SyncMouseSensitivity();
        InputField.EndedEdit += _ => InputFieldValueChanged();
        Show(CalculateSliderValueFromMouseSensitivityValue(QBInputWrapper.MouseSensitivityModifier));
        // What another client set may lie between two steps.
        mouseSensitivity = QBInputWrapper.MouseSensitivityModifier;
    }

    void Show(float value)
    {
        value = RoundValue(value);
        Slider.SetQuietly(value);
        InputField.SetQuietly(value.ToString(CultureInfo.InvariantCulture));
        mouseSensitivity = CalculateMouseSensitivityValueFromValue(value);
    }
}
