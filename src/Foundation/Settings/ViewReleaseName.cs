namespace Pavuro.Foundation;

/// <summary>Shows the name of the release.</summary>
public sealed class ViewReleaseName : Component
{
    /// <summary>Defaults to the text on the same object.</summary>
    public Text? Title { get; set; }

    protected override void Start() => (Title.OrNull() ?? Get<Text>())?.Value = PavuroSettingsContainer.Current.ReleaseName;
}
