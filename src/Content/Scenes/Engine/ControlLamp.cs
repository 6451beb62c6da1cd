using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Lights up while a control is held.</summary>
sealed class ControlLamp : Component
{
    static readonly Color off = Look.Inset, on = Look.Accent;

    bool shown;

    public PavuroControls Control { get; set; }

    /// <summary>The input map to query. By default the installed one.</summary>
    public IPavuroInputMap? Map { get; set; }

    public required Image Light { get; set; }

    public required Text Name { get; set; }

    protected override void Update()
    {
        bool held = Map?.GetBooleanControl(Control, KeyState.Pressed) ?? QBInputWrapper.GetBooleanControl(Control);
        if (held == shown)
            return;
        shown = held;
        // Fades slowly, so that short taps are visible, too.
        Light.FadeColor(held ? on : off, held ? 0 : 0.35f);
        Name.FadeColor(held ? Look.OnAccent : Look.Text, held ? 0 : 0.35f);
    }
}
