using Pavuro.Client.Avatar;
using Pavuro.Client.Cosmetics;
using Pavuro.Client.Editor;
using Pavuro.Client.Logic;
using Pavuro.Client.Npcs;
using Pavuro.Client.Social;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Content;

/// <summary>What builders see and work with: connectors, links, boxes, cursors and ranges; and the few parts of screens that hang in the world.</summary>
static class EditorTemplates
{
    internal static void Fill(TemplatePool pool)
    {
        pool.CubeModelChunkTemplate = CubeModelTemplates.Chunk().Get<CubeModelChunkTemplate>()!;
        pool.MaterialButtonTextureGenerator = CubeModelTemplates.ButtonPictures().Get<MaterialButtonTextureGenerator>()!;

        pool.LogicCubeConnectorRedMaterial = Connector("#EA5548");
        pool.LogicCubeConnectorRedSelectedMaterial = Connector("#FFB0A0");
        pool.LogicCubeConnectorBlueMaterial = Connector("#3F7FE8");
        pool.LogicCubeConnectorBlueSelectedMaterial = Connector("#A8D0FF");
        pool.LogicInputConnectorTemplate = Plug("InputConnector", pool.LogicCubeConnectorRedMaterial, inward: true);
        pool.LogicOutputConnectorTemplate = Plug("OutputConnector", pool.LogicCubeConnectorBlueMaterial, inward: false);
        pool.LogicObjectConnectorTemplate = ObjectConnector();
        pool.LinkObject = Link(new LinkObjectScript(), "Link", "#4DBB62", (link, box, line) => (link.BoxCollider, link.LineRenderer) = (box, line));
        pool.ObjectLinkObject = Link(new ObjectLinkObjectScript { IsObjectLink = true }, "ObjectLink", "#FACC15",
            (link, box, line) => (link.BoxCollider, link.LineRenderer) = (box, line));

        pool.SelectBoxMaterial = Veil("#FFB22448");
        pool.PreviewBoxMaterial = Veil("#68BFF060");
        pool.InsertPreviewMaterial = Veil("#FFFFFF90");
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
        pool.AvatarAccessoryMoveIcon = Assets.Texture("icons/move");

        pool.RangeVisualizationObject = SphereRange();
        pool.LineRangeIndicator = NpcTemplates.LineRange();

        pool.AvatarInputControllerAndroidSettings = new AvatarInputControllerAndroidSettings { DotEvaluator = Curve.Smooth((0, 0), (0.7f, 0.1f), (1, 1)) };
        _ = new SceneObject("TouchSteering") { Components = { pool.AvatarInputControllerAndroidSettings } };
        pool.ChatBubble = ChatBubble();
        pool.CubeEditCornerHelp = Help("CornerHelp", "Drag the corner to bend the cube.");
        pool.CubeEditEdgeHelp = Help("EdgeHelp", "Drag the edge to make a slope.");
        pool.CubeEditFaceHelp = Help("FaceHelp", "Drag the face to make the cube thinner. Click it to add another cube.");
    }

    static Material Veil(Color color, string? texture = null) => new("UnlitFade") { Color = color, MainTexture = texture is null ? null : Assets.Texture($"markers/{texture}") };

    /// <summary>The grid with a line between any two cells, and the cell under the pointer.</summary>
    static SceneObject DrawPlane()
    {
        var lines = Veil("#FFFFFF80", "grid");
        lines.SetTextureScale(new(WorldEditorDrawPlane.MeshScale));
        lines.SetTextureOffset(new(0.5f));
        var plate = TwoSided(Shapes.Plate);
        var grid = new SceneObject("Grid") { Transform = { LocalScale = new(WorldEditorDrawPlane.MeshScale) }, Components = { new MeshFilter { Mesh = plate }, new MeshRenderer { SharedMaterial = lines, Shadows = ShadowMode.Off } } };
        var cursor = new SceneObject("Cell") { Components = { new MeshFilter { Mesh = plate }, new MeshRenderer { SharedMaterial = Veil("#FFB22490"), Shadows = ShadowMode.Off } } };
        return new("DrawPlane") { Components = { new WorldEditorDrawPlane { DrawPlaneVisualization = grid, DrawPlaneCursor = cursor } }, Children = { grid, cursor } };
    }

    static Mesh TwoSided(Mesh mesh)
    {
        int count = mesh.Vertices.Length;
        return new()
        {
            Vertices = [.. mesh.Vertices, .. mesh.Vertices], Normals = [.. mesh.Normals, .. mesh.Normals.Select(normal => -normal)],
            TexCoords = [.. mesh.TexCoords, .. mesh.TexCoords], Triangles = [.. mesh.Triangles, .. mesh.Triangles.Reverse().Select(vertex => vertex + count)],
        };
    }

    static Material Connector(Color color) => new(Toy.Material.Shader) { Color = color };

    /// <summary>A ball in a ring, with a point that shows which way signals go: from left to right.</summary>
    static SceneObject Plug(string name, Material material, bool inward)
    {
        var plug = Toy.Object(name, Form.Ball(Paint.White, 0.17f), Form.Ring(Paint.White, 0.21f, 0.04f).Turn(roll: 90),
            Form.Tube(Paint.White, 0.12f, 0.2f, 0).Turn(roll: -90).At(inward ? 0.26f : 0.28f, 0));
        plug.Layer = Kit.LogicLayer;
        plug.Get<MeshRenderer>()!.SharedMaterial = material;
        return plug.With(new SphereCollider { Radius = 0.28f });
    }

    static SceneObject ObjectConnector()
    {
        var connector = Toy.Object("ObjectConnector", Form.Box(Paint.Yellow, 0.3f, 0.3f, 0.3f, 0.06f),
            Form.Tube(Paint.Yellow, 0.12f, 0.2f, 0).Turn(pitch: -90).At(0, 0, -0.26f), Form.Box(Paint.Ink, 0.16f, 0.32f, 0.16f, 0.02f));
        connector.Layer = Kit.LogicLayer;
        return connector.With(new SphereCollider { Radius = 0.28f });
    }

    static T Link<T>(T link, string name, Color color, Action<T, BoxCollider, LineRenderer> connect) where T : LinkObjectBase
    {
        var (box, line) = (Kit.Box(1, 1, 1), MechanismTemplates.Way(color));
        connect(link, box, line);
        _ = new SceneObject(name) { Layer = Kit.LogicLayer, Components = { link }, Children = { new SceneObject("Line") { Layer = Kit.LogicLayer, Components = { box, line } } } };
        return link;
    }

    /// <summary>Lies flat on what it marks: its forward axis points away from it.</summary>
    static InsertCursor InsertCursor()
    {
        var parts = new List<Part> { Form.Ring(Paint.White, 0.42f, 0.035f).Turn(pitch: 90).Glowing(0.6f), LogicTemplates.Disc(Paint.Gold, 0.1f, 0.05f).Glowing(0.6f) };
        for (int i = 0; i < 4; i++)
            parts.Add(Form.Cut(Paint.Gold, 0.05f, new(0, 0.28f), new(0.09f, 0.42f), new(-0.09f, 0.42f)).Turn(roll: i * 90).Glowing(0.6f));
        return Toy.Object("InsertCursor", [.. parts]).Add(new InsertCursor());
    }

    static SphereVolumeIndicator SphereRange()
    {
        var dots = new Material("Particle") { MainTexture = Assets.Texture("lines/dots"), Color = "#FFB224" };
        var (xy, yz, zx) = (Circle(), Circle(), Circle());
        var indicator = new SphereVolumeIndicator { RangeIndicatorXY = xy, RangeIndicatorYZ = yz, RangeIndicatorZX = zx, LineDotMaterial = dots, LineWidth = 0.1f, CircleSergmentCount = 32, LineDotDensity = 10 };
        _ = new SceneObject("SphereRange")
        {
            Components = { indicator },
            Children =
            {
                new SceneObject("XY") { Transform = { LocalAngles = new(90, 0, 0) }, Components = { xy } },
                new SceneObject("YZ") { Transform = { LocalAngles = new(0, 0, 90) }, Components = { yz } },
                new SceneObject("ZX") { Components = { zx } },
            },
        };
        return indicator;

        LineRenderer Circle() => new() { Points = Kit.Circle(32, 1), IsLocal = true, SharedMaterial = dots };
    }

    static ChatBubble ChatBubble()
    {
        var (text, tail) = (new Label("Message") { Look = TextLook.Body, Color = "#1B2430", Plain = true, Wraps = true },
            new Picture("Tail") { Anchor = Anchor.Bottom, Size = new(16, 16), Color = Color.White, Radius = 4 });
        var bubble = new Panel("ChatBubble") { Color = Color.White, Children = { text, tail } };
        return bubble.Add(new ChatBubble { MessageComponent = text, ExtenderComponent = tail, PopUpSound = Assets.Sound("interface/message") });
    }

    static Rect Help(string name, string text) => new Panel(name) { Look = PanelLook.Bar, Children = { new Label("Text") { Text = text } } }.Rect;
}
