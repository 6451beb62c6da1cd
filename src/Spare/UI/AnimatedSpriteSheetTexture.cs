/*
 * Animates by shifting the texture offset of a material whose scale shows one cell. Enabling sets
 * the scale and starts the routine from the first frame, and disabling stops it. The routine waits
 * between frames and repeats unless RunOnce is set.
 */
using System.Collections;

namespace Pavuro.Spare;

/// <summary>Plays the frames of a sprite sheet, row by row from the top.</summary>
public sealed class AnimatedSpriteSheetTexture : Component
{
    Material? materialCopy;

    // Set by the template.

    public Renderer? TextureRenderer { get; set; }

    public int Columns { get; set; } = 5;

    public int Rows { get; set; } = 5;

    /// <summary>At the bottom of the sheet.</summary>
    public int EmptyRows { get; set; }

    public int EmptyColumnsOnLastRow { get; set; }

    public float SpriteWidth { get; set; } = 1;

    public float SpriteHeight { get; set; } = 1;

    /// <summary>At the right of the sheet.</summary>
    public float SpriteUnusedPixelWidth { get; set; }

    /// <summary>At its bottom.</summary>
    public float SpriteUnusedPixelHeight { get; set; }

    public float FramesPerSecond { get; set; } = 10;

    public bool RunOnce { get; set; } = true;

    /// <summary>Includes the empty frames.</summary>
    public float RunTimeInSeconds => Columns * Rows / FramesPerSecond;

    protected override void OnEnable()
    {
        // Kept across disabling, so the renderer is asked again only if the material is gone.
        materialCopy = materialCopy.OrNull() ?? TextureRenderer!.Material;
        materialCopy.SetTextureScale(new(1f / Columns, 1f / Rows));
        StartRoutine(Run());
    }

    protected override void OnDisable() => StopAllRoutines();

    IEnumerator Run()
    {
        // Used share of the sheet: 100 wide with 4 unused gives 0.96.
        float width = (SpriteWidth - SpriteUnusedPixelWidth) / SpriteWidth,
            height = (SpriteHeight - SpriteUnusedPixelHeight) / SpriteHeight;
        do
        {
            // Offsets count from the bottom, so the top row has the highest index. With 5 rows and
            // 1 empty, rows 4 to 1 are played.
            for (int row = Rows - 1; row >= EmptyRows; row--)
            {
                // The lowest used row may be partly filled: 5 columns with 2 empty leave 3 frames.
                int columns = row == EmptyRows ? Columns - EmptyColumnsOnLastRow : Columns;
                float y = (float)row / Rows * height + SpriteUnusedPixelHeight / SpriteHeight;
                for (int column = 0; column < columns; column++)
                {
                    materialCopy!.SetTextureOffset(new((float)column / Columns * width, y));
                    yield return Wait.Seconds(1 / FramesPerSecond);
                }
            }
        }
        while (!RunOnce);
    }
}
