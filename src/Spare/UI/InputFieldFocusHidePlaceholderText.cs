namespace Pavuro.Spare;

/// <summary>A field that has the keyboard says no more what belongs into it.</summary>
public sealed class InputFieldFocusHidePlaceholderText : Component, ISelect, IDeselect
{
    public Text? PlaceholderText { get; set; }

    public void OnSelect() => PlaceholderText!.Object.SetActive(false);

    public void OnDeselect() => PlaceholderText!.Object.SetActive(true);
}
