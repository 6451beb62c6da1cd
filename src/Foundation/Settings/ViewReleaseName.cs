namespace Pavuro.Foundation;

/// <summary>Shows which release this is.</summary>
public sealed class ViewReleaseName : Component
{
    /// <summary>The text of the same object unless set.</summary>
    public Text? Title { get; set; }

    protected override void Start() => (Title.OrNone() ?? Get<Text>())?.Value = PavuroSettingsContainer.Current.ReleaseName;
}
