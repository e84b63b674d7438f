/*
 * Renders solids into an off-screen surface with a depth buffer, which is kept between calls.
 * Paint prepares the surface and the card's state, runs Draw for each item, then switches culling
 * and depth off again. Draw binds the item's shader, textures, values and matrices before its mesh
 * part. Meshes and tables reach the card when an item first needs them, and Paint begins by
 * releasing those whose owners were collected.
 */
using System.Numerics;
using Raylib_cs;
using Velmora.Engine.Drawing.Solids;
using Camera = Velmora.Engine.Drawing.Camera;
using Color = Velmora.Engine.Drawing.Color;
using Material = Velmora.Engine.Drawing.Material;
using Texture = Velmora.Engine.Drawing.Texture;

namespace Velmora.Engine.Backends.Desktop.Graphics.Solids;

/// <summary>Draws solids into a picture of their own, where the nearer hides what is behind it.</summary>
internal sealed unsafe class SolidPainter(GraphicsCard card)
{
    private const int VectorOfFour = 3;

    private readonly CardShelf<SolidMesh, MeshBuffer> meshes = new(static mesh => new MeshBuffer(mesh));
    private readonly CardShelf<ValueTable, TableTexture> tables = new(static table => new TableTexture(table));
    private DeepSurface? surface;

    /// <summary>The picture holds until the next call.</summary>
    public Surface Paint(ReadOnlySpan<SolidItem> items, Camera camera, in Matrix4x4 toView, int width, int height)
    {
        meshes.ThrowAway();
        tables.ThrowAway();
        // A new size unloads the old surface, so a picture returned earlier can't be used after
        // that.
        if (surface is null || surface.Picture.Width != width || surface.Picture.Height != height)
        {
            surface?.Dispose();
            surface = new DeepSurface(width, height);
        }

        // Clearing leaves depths untouched while the mask is off, so this comes before the clear.
        Rlgl.EnableDepthMask();
        card.DrawOn(surface.Picture);
        card.Clear(Color.Clear);
        GraphicsCard.Mix(Mixing.Over);
        Rlgl.EnableDepthTest();

        // Solids turn clockwise where they are seen, which the card takes for their backs.
        const int Front = 0;
        Rlgl.SetCullFace(Front);
        // The conjugate of a unit quaternion is its inverse: this undoes the camera's rotation but
        // not its position.
        var toCamera = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(camera.Transform.Rotation));
        foreach (ref readonly SolidItem item in items)
            Draw(item, item.Matrix * toView, item.Matrix * toCamera);

        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.DisableDepthMask();
        return surface.Picture;
    }

    private void Draw(in SolidItem item, Matrix4x4 toView, Matrix4x4 toCamera)
    {
        Material material = item.Material;
        if (card.Shaders.GetSolid(material.Shader) is not { } shader)
            return;

        // Chosen anew for each item, as the last one may have left culling off. Only an explicit 0
        // shows both sides; without the value, backs stay hidden.
        if (material.Values.TryGetValue(Material.CullName, out Vector4 cull) && cull.X == 0)
            Rlgl.DisableBackfaceCulling();
        else
            Rlgl.EnableBackfaceCulling();

        Rlgl.EnableShader(shader.Id);
        for (int slot = 0; slot < shader.Textures.Count; slot++)
        {
            string name = shader.Textures[slot];
            // A table wins over a texture of the same name, and white stands in when the material
            // has neither.
            uint texture = material.Tables.TryGetValue(name, out ValueTable? table)
                ? tables.Get(table).Update(table)
                : card.Load(material.Textures.GetValueOrDefault(name) ?? Texture.White, TextureUse.Data).Id;
            Rlgl.ActiveTextureSlot(slot);
            Rlgl.EnableTexture(texture);
        }

        foreach ((string name, int location, int kind) in shader.Values)
        {
            // A value that the material lacks is sent as zeros.
            Vector4 value = material.Values.GetValueOrDefault(name);
            Rlgl.SetUniform(location, &value, kind, 1);
        }

        // Each matrix goes over as four vectors, one per row. ShaderProgram's pattern passes over
        // array declarations, so these are located by name.
        Rlgl.SetUniform(shader.Locate("toView"), &toView, VectorOfFour, 4);
        Rlgl.SetUniform(shader.Locate("toCamera"), &toCamera, VectorOfFour, 4);
        meshes.Get(item.Mesh).Draw(item.Part);
    }
}
