namespace Pavuro.Foundation;

/// <summary>Shows the version of the game.</summary>
public sealed class VersionTextSetter : Component
{
    /// <summary>Defaults to the text on the same object.</summary>
    public Text? TextObject { get; set; }

    protected override void Start()
    {
        var settings = PavuroSettingsContainer.Current;
        if ((TextObject.OrNull() ?? Get<Text>()) is { } text)
            text.Value = $"{settings.ReleaseName}\nv. {settings.VersionStringNoBuild}";
    }
}
