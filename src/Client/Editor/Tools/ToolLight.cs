namespace Pavuro.Client.Editor;

/// <summary>A tool's button is lit while it is in use, or while what it switches is on.</summary>
public sealed class ToolLight : Component
{
    /// <summary>Asked in each frame, with this.</summary>
    public required Func<ToolLight, bool> IsOn { get; set; }

    /// <summary>What is to be seen then.</summary>
    public required SceneObject Light { get; set; }

    protected override void Update()
    {
        if (IsOn(this) is var isOn && Light.ActiveSelf != isOn)
            Light.SetActive(isOn);
    }
}
