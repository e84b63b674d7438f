/*
 * Turns the material records of a parsed model into engine materials. The constructor loads the
 * model's own pictures into a table, and Build then makes one material per record, in file order,
 * taking pictures from that table by number. Materials that name the same number therefore share
 * one texture object, wrap settings included. Shared toons bypass the table and are looked up by
 * file name.
 */
using System.Numerics;
using Velmora.Data.Resources;
using Velmora.Engine.Drawing;
using Velmora.Models.Files;

namespace Velmora.Models;

/// <summary>Makes the materials of a figure, with pictures from the folder of its file.</summary>
internal sealed class ModelMaterials
{
    private const string SharedToons = "mmd/toon/";

    private readonly PmxFile file;
    private readonly string folder;
    private readonly TextureCache cache = new();
    private readonly Texture?[] textures;

    public ModelMaterials(PmxFile file, string path)
    {
        this.file = file;
        // Keeps the trailing slash, so "a/b.pmx" gives "a/"; a path without a slash gives an empty
        // folder.
        folder = path[..(path.LastIndexOf('/') + 1)];
        cache.SetMaxCount(0);
        // An unnamed picture still takes a slot as null, because materials refer to pictures by
        // position.
        textures = [.. file.Textures.Select(name => name.Length == 0 ? null : cache.Load(FollowPath(folder + name)))];
    }

    public Material[] Build() => [.. file.Materials.Select(Build)];

    private Material Build(PmxMaterial source)
    {
        var material = new Material("PMX Shader") { Name = source.Name };
        material.Set("_DiffuseColor", source.Diffuse);
        material.Set("_AmbientColor", new Vector4(source.Ambient, 1));
        material.Set("_SpecularColor", source.Specular.W <= 0 ? Vector4.UnitW : source.Specular);
        if (source.ShowsBothSides)
            material.Set(Material.CullName, 0);

        if (Find(source.Texture) is { } picture)
        {
            picture.WrapU = TextureWrap.Repeat;
            material.Set("_MainTex", picture);
        }

        // Shared toons count from 0 but their files from 1, so Toon 0 loads "toon01.bmp".
        if ((source.HasSharedToon ? LoadSharedToon(source.Toon + 1) : Find(source.Toon)) is { } toon)
        {
            toon.WrapU = toon.WrapV = TextureWrap.Clamp;
            material.Set("_ToonTex", toon);
        }

        if (source.SphereMode != 0 && Find(source.SphereTexture) is { } sphere)
        {
            material.Set("_EnvTex", sphere);
            material.Set("_EnvMode", source.SphereMode switch
            {
                1 => Vector4.UnitX,
                2 => Vector4.UnitY,
                _ => Vector4.Zero,
            });
        }

        return material;
    }

    /// <summary>
    /// With three pictures, 0 to 2 are valid, a negative number means none, and 3 throws.
    /// </summary>
    private Texture? Find(int number) => number < 0 ? null
        : number < textures.Length ? textures[number]
        : throw new InvalidDataException($"The model '{file.Name}' asks for picture {number} of {textures.Length}.");

    /// <summary>A model may bring its own version of the pictures that all share.</summary>
    private Texture? LoadSharedToon(int number) =>
        cache.Load($"{folder}toon{number:D2}.bmp") ?? cache.Load($"{SharedToons}toon{number:D2}.bmp");

    /// <summary>Follows every ".." of a path; none when that leads out of the root.</summary>
    private static string? FollowPath(string path)
    {
        // Works as a stack: "a/b/../c.png" drops "b" and gives "a/c.png", while "a/../../c.png"
        // finds it empty and gives null.
        List<string> names = [];
        foreach (string name in path.Split('/').Where(name => name is not ("" or ".")))
        {
            if (name != "..")
                names.Add(name);
            else if (names.Count > 0)
                names.RemoveAt(names.Count - 1);
            else
                return null;
        }

        return string.Join('/', names);
    }
}
