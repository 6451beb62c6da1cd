namespace Pavuro.Client.Progression;

/// <summary>Shows the tier that an object requires.</summary>
public sealed class GameRankDisplayObject : Component
{
    public required TextMesh FrontText { get; set; }

    public required TextMesh BackText { get; set; }

    /// <summary>One for each tier above the lowest.</summary>
    public List<SceneObject> Signs { get; set; } = [];

    public void SetAmount(int amount)
    {
        FrontText.Value = BackText.Value = $"{amount}";
        for (int i = 0; i < Signs.Count; i++)
            Signs[i].SetActive(i + 1 == amount);
    }
}
