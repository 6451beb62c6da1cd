namespace Pavuro.Spare;

/// <summary>Hides the placeholder text of a text field that has the keyboard focus.</summary>
public sealed class InputFieldFocusHidePlaceholderText : Component, ISelect, IDeselect
{
    public Text? PlaceholderText { get; set; }

    public void OnSelect() => PlaceholderText!.Object.SetActive(false);

    public void OnDeselect() => PlaceholderText!.Object.SetActive(true);
}
