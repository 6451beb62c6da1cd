using Pavuro.Client.Progression;

namespace Pavuro.Client.Ranks;

/// <summary>
/// In lobby and menu: the crystals that the player has, and the tiers to which they lead. Only where there is something to collect.
/// </summary>
public sealed class GamePassesUI : Component
{
    // The template names these.

    /// <summary>All that is to be seen.</summary>
    public SceneObject? Panel { get; set; }

    public Text? TotalGamePointAmountText { get; set; }

    static bool IsOffered => GamePassesManager.GamePassesActive && GamePassProgressionController.IsProgressionEnabled;

    protected override void OnEnable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated += Show;
        GamePassProgressionController.OnGamePassesProgressionUpdate += Show;
        Show();
    }

    protected override void OnDisable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated -= Show;
        GamePassProgressionController.OnGamePassesProgressionUpdate -= Show;
    }

    void Show()
    {
        Panel!.SetActive(IsOffered);
        TotalGamePointAmountText!.Value = $"{GamePassesManager.PlayerPlanetData?.HighScoreGamePoints ?? 0}";
    }
}
