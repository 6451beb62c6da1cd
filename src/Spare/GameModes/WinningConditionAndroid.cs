namespace Pavuro.Spare;

/// <summary>By what a round is won, for small screens: a picture, how much it takes, and a line where there is more to say.</summary>
public sealed class WinningConditionAndroid : Component
{
    public required Image Image { get; set; }

    public required Text Limit { get; set; }

    public required Text AdditionalInfo { get; set; }

    /// <summary>Behind that line. Hidden as long as there is none.</summary>
    public required SceneObject InfoBG { get; set; }

    public void SetSprite(Sprite? sprite) => Image.Sprite = sprite;

    public void SetLimit(int limit) => Limit.Value = $"{limit}";

    public void HideLimit() => Limit.Value = "";

    /// <param name="info">Nothing leaves the line as it is.</param>
    public void SetAdditionalInformation(string info)
    {
        if (info.Length == 0)
            return;
        InfoBG.SetActive(true);
        AdditionalInfo.Value = info;
    }
}
