namespace Pavuro.Client.Progression;

/// <summary>The tier that a thing asks for.</summary>
public sealed class GameRankDisplayObject : Component
{
    public TextMesh FrontText { get; set; } = null!;

    public TextMesh BackText { get; set; } = null!;

    /// <summary>One for each tier above the lowest.</summary>
    public List<SceneObject> Signs { get; set; } = [];

    public void SetAmount(int amount)
    {
        FrontText.Value = BackText.Value = $"{amount}";
        for (int i = 0; i < Signs.Count; i++)
            Signs[i].SetActive(i + 1 == amount);
    }
}
