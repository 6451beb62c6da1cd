using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Writes how many frames a second there are.</summary>
public sealed class FpsDisplay : Component
{
    public required Text Text { get; set; }

    protected override void Update() => Text.Value = $"{FpsCounter.Fps:0}";
}
