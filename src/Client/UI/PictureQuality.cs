namespace Pavuro.Client.UI;

/// <summary>How much of the world's light is drawn, as the player switches it.</summary>
public static class PictureQuality
{
    const int NoticeSeconds = 3;

    /// <summary>At first sight both look alike, so he is told which one he has now.</summary>
    public static void Toggle()
    {
        QBQualitySettings.ToggleHD();
        NotificationController.Answer(QBQualitySettings.CurrentLevel == QBQualitySettings.QualityHD
            ? TM._("Picture quality: high") : TM._("Picture quality: low, without shadows"), Assets.Texture("icons/picture"), NoticeSeconds);
    }
}
