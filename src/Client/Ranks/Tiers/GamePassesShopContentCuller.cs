namespace Pavuro.Client.Ranks;

/// <summary>Part of a long row, which costs something while it is shown.</summary>
public interface IGamePassShopContent
{
    void Activate();

    void Deactivate();
}

/// <summary>Of a long row keeps only those parts at work that are near what is seen.</summary>
public sealed class GamePassesShopContentCuller : Component
{
    readonly List<IGamePassShopContent> contents = [];

    public required ScrollView View { get; set; }

    /// <summary>So many are at work at a time.</summary>
    public int MaxSelectionElementsOnScreen { get; set; } = 12;

    public void AddContentElement(IGamePassShopContent content) => contents.Add(content);

    /// <summary>Once all are there.</summary>
    public void Initialize() => Show(0);

    protected override void OnCreate() => View.Changed += position =>
        Show((int)MathF.Floor((int)(position.X * contents.Count) - MaxSelectionElementsOnScreen * 0.5f));

    void Show(int start)
    {
        for (int i = 0; i < contents.Count; i++)
            if (i >= start && i < start + MaxSelectionElementsOnScreen)
                contents[i].Activate();
            else
                contents[i].Deactivate();
    }
}
