using System.Globalization;
using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>
/// A slider and an input field for the mouse sensitivity. The middle of the slider is the default. The upper half is up to
/// <see cref="MaxModifier"/> times faster, the lower half up to <see cref="MinModifier"/> times slower.
/// </summary>
public sealed class MouseSensitivitySettings : Component
{
    const float MiddleValue = 50;

    float mouseSensitivity = 1;

    public required Slider Slider { get; set; }

    public required InputField InputField { get; set; }

    /// <summary>The step size of the slider's value.</summary>
    public float Interval { get; set; } = 1;

    public float MaxModifier { get; set; } = 5;

    public float MinModifier { get; set; } = 5;

    /// <summary>Shows the slider's new value. It takes effect when the slider is released.</summary>
    public void SliderValueChanged() => Show(Slider.Value);

    public void InputFieldValueChanged()
    {
        Show(Digits.Read(InputField.Value));
        SyncMouseSensitivity();
    }

    /// <summary>Applies the value and sends it to the server.</summary>
    public void SyncMouseSensitivity()
    {
        QBInputWrapper.MouseSensitivityModifier = mouseSensitivity;
        QBGameControllerBase.GameOrNull?.OperationRequestSender.SetMouseSensitivity(mouseSensitivity);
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

    /// <summary>Rounds to the nearest step within the slider's range, and halves to the nearest even step.</summary>
    public float RoundValue(float value) => Math.Clamp(MathF.Round(value / Interval) * Interval, Slider.Min, Slider.Max);

    protected override void Start()
    {
        Slider.Changed += _ => SliderValueChanged();
        Slider.Released += _ => SyncMouseSensitivity();
        InputField.EndedEdit += _ => InputFieldValueChanged();
        Show(CalculateSliderValueFromMouseSensitivityValue(QBInputWrapper.MouseSensitivityModifier));
        // A value from another client may be between two steps.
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
