/*
 * Gives TemplatePool typed properties for the editor's assets. Nothing is stored here: getters and
 * setters pass straight to the pool's Get and Set, with the property's type as type argument. Code
 * elsewhere in the editor reads them through TemplatePool.Instance, as if they were the pool's own
 * members.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Templates and materials for builders.</summary>
public static class EditorPool
{
    extension(TemplatePool pool)
    {
        /// <summary>The transparent variants of shaders, for objects that haven't been placed yet.</summary>
        public Dictionary<Shader, Shader> InsertPreviewShaders { get => pool.Get<Dictionary<Shader, Shader>>(); set => pool.Set(value); }

        public Material ModelConstraintsMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public Material IndentMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public Material CellCursorMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public Material CellCursorErrorMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public Material ModelCubeSpaceMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public Material CursorMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public Material CursorCornerMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public Material CursorNoneMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public Material Cursor2dEdgeMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public Material Cursor2dCornerMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public InsertCursor InsertCursor { get => pool.Get<InsertCursor>(); set => pool.Set(value); }

        // DrawPlane.Initialize copies this template and takes the WorldEditorDrawPlane component
        // from the copy, so the template must carry that component.
        public SceneObject DrawPlaneObject { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public Texture CrosshairCursor { get => pool.Get<Texture>(); set => pool.Set(value); }

        // This tip and the next two are chosen by CubeEditHelpTextBubble, according to the hovered
        // part of the cube.
        public Rect CubeEditCornerHelp { get => pool.Get<Rect>(); set => pool.Set(value); }

        public Rect CubeEditEdgeHelp { get => pool.Get<Rect>(); set => pool.Set(value); }

        public Rect CubeEditFaceHelp { get => pool.Get<Rect>(); set => pool.Set(value); }
    }

    /// <summary>
    /// Without a receiver name, the member belongs to the type itself and is called as
    /// TemplatePool.CubeEditHelpTextBubble. It therefore reads from TemplatePool.Instance:
    /// HoverType.Edge gives CubeEditEdgeHelp, for example.
    /// </summary>
    extension(TemplatePool)
    {
        /// <summary>A tip for the part of a cube under the pointer; null if there is none.</summary>
        public static Rect? CubeEditHelpTextBubble(HoverType hovered) => hovered switch
        {
            HoverType.Corner => TemplatePool.Instance.CubeEditCornerHelp,
            HoverType.Edge => TemplatePool.Instance.CubeEditEdgeHelp,
            HoverType.Face => TemplatePool.Instance.CubeEditFaceHelp,
            _ => null,
        };
    }
}
