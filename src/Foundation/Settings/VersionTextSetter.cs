namespace Pavuro.Foundation;

/// <summary>Shows which version this is.</summary>
public sealed class VersionTextSetter : Component
{
    /// <summary>The text of the same object unless set.</summary>
    public Text? TextObject { get; set; }

    protected override void Start()
    {
        var settings = PavuroSettingsContainer.Current;
        if ((TextObject.OrNone() ?? Get<Text>()) is { } text)
            text.Value = $"{settings.ReleaseName}\nv. {settings.VersionStringNoBuild}";
    }
}
