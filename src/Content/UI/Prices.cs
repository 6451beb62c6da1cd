namespace Pavuro.Content;

/// <summary>Buttons that cost gold: green, and with its sign beside the number.</summary>
static class Prices
{
    /// <param name="price">Code writes it.</param>
    /// <param name="text">What there is to be had for it, where the screen doesn't say so.</param>
    internal static PushButton Button(string name, Label price, string text = "")
    {
        (price.Color, price.Wraps) = (Look.OnConfirm, false);
        var button = new PushButton(name) { Look = ButtonLook.Confirm, Padding = new(Look.Medium, Look.Small) };
        if (text.Length > 0)
            button.Text = text;
        button.Children.Add(Pieces.Icon("gold", Look.OnConfirm, size: 28));
        button.Children.Add(price);
        return button;
    }
}
