/*
 * Creates what the editor draws in the world, and the hints for changing cubes. Fill is the way
 * in: it stores materials, cursors, the drawing plane and the hints in the pool. Veil makes the
 * unlit, fading materials for boxes, markers and the plane, while the insert cursor is built from
 * coloured parts.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Templates for the editor: boxes, cursors and the drawing plane.</summary>
static class EditorTemplates
{
    internal static void Fill(TemplatePool pool)
    {
        // The last two of eight digits are the alpha: 48 is 72 of 255, so this box covers about
        // 28% of what is behind it.
        pool.SelectBoxMaterial = Veil("#FFB22448");
        pool.PreviewBoxMaterial = Veil("#68BFF060");
        pool.InsertPreviewShaders = MeshBuilder.FadeShaders;
        pool.ModelConstraintsMaterial = Veil("#68BFF030");
        pool.IndentMaterial = Veil("#FFB22440");
        pool.ModelCubeSpaceMaterial = Veil("#FFFFFF40");
        pool.CellCursorMaterial = Veil("#FFFFFFE0");
        pool.CellCursorErrorMaterial = Veil("#E5484DE0");
        pool.CursorMaterial = Veil("#FFB224", "cursor-edge");
        pool.CursorCornerMaterial = Veil("#FFB224", "cursor-corner");
        pool.CursorNoneMaterial = Veil("#FFB224", "cursor-face");
        pool.Cursor2dEdgeMaterial = Veil("#FFFFFF", "cursor-edge");
        pool.Cursor2dCornerMaterial = Veil("#FFFFFF", "cursor-corner");
        pool.InsertCursor = InsertCursor();
        pool.DrawPlaneObject = DrawPlane();
        pool.CrosshairCursor = Assets.Texture("icons/crosshair");
        pool.CubeEditCornerHelp = Help("CornerHelp", TM.N_("Drag the corner to bend the cube."));
        pool.CubeEditEdgeHelp = Help("EdgeHelp", TM.N_("Drag the edge to make a slope."));
        pool.CubeEditFaceHelp = Help("FaceHelp", TM.N_("Drag the side to make the cube longer or shorter. Click it to add another cube."));
    }

    /// <summary>
    /// Makes a new material for each call, so DrawPlane can change the scale of its texture without
    /// affecting other markers. Without a texture, the plain colour is drawn.
    /// </summary>
    static Material Veil(Color color, string? texture = null) =>
        new("UnlitFade") { Color = color, MainTexture = texture is null ? null : Assets.Texture($"markers/{texture}") };

    /// <summary>A grid with lines between the cells, and the cell under the pointer.</summary>
    static SceneObject DrawPlane()
    {
        var lines = Veil("#FFFFFF80", "grid");
        // The grid object is enlarged by the same factor, so the lines keep their distance when
        // MeshScale changes. The offset moves them by half a cell.
        lines.SetTextureScale(new(WorldEditorDrawPlane.MeshScale));
        lines.SetTextureOffset(new(0.5f));
        var plate = TwoSided(Shapes.Plate);
        var grid = new SceneObject("Grid") { Transform = { LocalScale = new(WorldEditorDrawPlane.MeshScale) },
            Components = { new MeshFilter { Mesh = plate }, new MeshRenderer { SharedMaterial = lines, Shadows = ShadowMode.Off } } };
        // Uses the same plate as the grid but isn't enlarged, so it covers one cell.
        var cursor =
            new SceneObject("Cell") { Components = { new MeshFilter { Mesh = plate },
                new MeshRenderer { SharedMaterial = Veil("#FFB22490"), Shadows = ShadowMode.Off } } };
        return new("DrawPlane") { Components = { new WorldEditorDrawPlane { DrawPlaneVisualization = grid, DrawPlaneCursor = cursor } },
            Children = { grid, cursor } };
    }

    /// <summary>
    /// Adds a back to a mesh that can be seen from one side, and leaves the given mesh as it is.
    /// The vertices are doubled because the back needs opposite normals. With 4 vertices, the
    /// triangle 0, 1, 2 gets the partner 6, 5, 4: the reversed order makes it face the other way,
    /// and adding 4 selects the copies.
    /// </summary>
    static Mesh TwoSided(Mesh mesh)
    {
        int count = mesh.Vertices.Length;
        return new()
        {
            Vertices = [.. mesh.Vertices, .. mesh.Vertices], Normals = [.. mesh.Normals, .. mesh.Normals.Select(normal => -normal)],
            TexCoords = [.. mesh.TexCoords, .. mesh.TexCoords],
            Triangles = [.. mesh.Triangles, .. mesh.Triangles.Reverse().Select(vertex => vertex + count)],
        };
    }

    /// <summary>Lies flat on a surface, with its forward axis pointing away from it.</summary>
    static InsertCursor InsertCursor()
    {
        var parts = new List<Part>
        {
            Form.Ring(Paint.White, 0.42f, 0.035f).Turn(pitch: 90).Glowing(0.6f),
            Form.Disc(Paint.Gold, 0.1f, 0.05f).Glowing(0.6f),
        };
        // Four triangles, turned by 0, 90, 180 and 270 degrees. Their tips at 0.28 are closer to
        // the centre than their bases at 0.42, so they point inwards.
        for (int i = 0; i < 4; i++)
            parts.Add(Form.Cut(Paint.Gold, 0.05f, new(0, 0.28f), new(0.09f, 0.42f), new(-0.09f, 0.42f)).Turn(roll: i * 90).Glowing(0.6f));
        return MeshBuilder.Object("InsertCursor", [.. parts]).Add(new InsertCursor());
    }

    /// <summary>Lets clicks through.</summary>
    static Rect Help(string name, string text)
    {
        var panel = new Panel(name)
        {
            Look = PanelLook.Bar, Padding = new(Look.Medium, Look.Small),
            Children = { new Label("Text") { Text = text, Look = TextLook.Caption, Color = Look.Text, MaxWidth = 460 } },
        };
        ((Image)panel).ReceivesPointer = false;
        return panel.Rect;
    }
}
