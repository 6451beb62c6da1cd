namespace Pavuro.Client.Flow;

/// <summary>An icon on a button that shows whether an ad comes first.</summary>
public sealed class AdLabel : Component
{
    public required Image Icon { get; set; }

    public Sprite? Play { get; set; }

    public required Sprite Film { get; set; }

    public void Show(bool isAdNext) => Icon.Sprite = isAdNext ? Film : Play;
}
