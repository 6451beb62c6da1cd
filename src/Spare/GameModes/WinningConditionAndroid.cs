namespace Pavuro.Spare;

/// <summary>A winning condition for small screens: icon, limit, and a line for additional information.</summary>
public sealed class WinningConditionAndroid : Component
{
    public required Image Image { get; set; }

    public required Text Limit { get; set; }

    public required Text AdditionalInfo { get; set; }

    /// <summary>Background of that line. Hidden if there is none.</summary>
    public required SceneObject InfoBG { get; set; }

    public void SetSprite(Sprite? sprite) => Image.Sprite = sprite;

    public void SetLimit(int limit) => Limit.Value = $"{limit}";

    public void HideLimit() => Limit.Value = "";

    /// <param name="info">If empty, the line doesn't change.</param>
    public void SetAdditionalInformation(string info)
    {
        if (info.Length == 0)
            return;
        InfoBG.SetActive(true);
        AdditionalInfo.Value = info;
    }
}
