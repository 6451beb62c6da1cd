namespace Pavuro.Client.Editor;

/// <summary>Highlights a tool's button while the tool is active or its option is on.</summary>
public sealed class ToolHighlight : Component
{
    /// <summary>Called in each frame with this object.</summary>
    public required Func<ToolHighlight, bool> IsOn { get; set; }

    /// <summary>The visible highlight.</summary>
    public required SceneObject Light { get; set; }

    protected override void Update()
    {
        if (IsOn(this) is var isOn && Light.ActiveSelf != isOn)
            Light.SetActive(isOn);
    }
}
