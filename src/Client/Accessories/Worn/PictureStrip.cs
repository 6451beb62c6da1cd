namespace Pavuro.Client.Accessories;

/// <summary>
/// Animates a texture with several frames while the wearer makes a certain movement, and shows the first frame otherwise.
/// </summary>
public sealed class PictureStrip : Component, IFollowsWearer
{
    const float FramesASecond = 24;

    Material? material;
    float began, shown;
    bool isActive;

    public required Renderer Renderer { get; set; }

    public string Movement { get; set; } = "";

    /// <summary>The number of frames, which are side by side.</summary>
    public int Columns { get; set; } = 1;

    /// <summary>The duration of the animation, in 1/24 seconds.</summary>
    public float Frames { get; set; } = FramesASecond;

    /// <summary>Pairs of a column and the time from which it is shown.</summary>
    public float[] Changes { get; set; } = [];

    public void OnMovement(string name)
    {
        isActive = name == Movement;
        began = Time.Now;
        Show(0);
    }

    protected override void Start()
    {
        material = Renderer.Material;
        material.SetTextureScale(new(1f / Columns, 1));
    }

    protected override void Update()
    {
        if (!isActive)
            return;
        float frame = (Time.Now - began) * FramesASecond % Frames, picture = 0;
        for (int i = 0; i < Changes.Length; i += 2)
            if (frame >= Changes[i + 1])
                picture = Changes[i];
        Show(picture);
    }

    protected override void OnDestroy() => material.OrNull()?.Destroy();

    void Show(float picture)
    {
        if (material.OrNull() is null || picture == shown)
            return;
        shown = picture;
        material!.SetTextureOffset(new(picture / Columns, 0));
    }
}
