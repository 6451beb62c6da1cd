using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Shows the number of frames per second.</summary>
public sealed class FpsDisplay : Component
{
    public required Text Text { get; set; }

    protected override void Update() => Text.Value = $"{FpsCounter.Fps:0}";
}
