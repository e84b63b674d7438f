using Velmora.Data.Stories;

namespace Velmora.Tests.Data.Stories;

public sealed class ScenarioManifestTests
{
    [Fact]
    public void A_package_lists_its_files_once_by_path()
    {
        var manifest = ScenarioManifest.Read("""
            <manifest package="com.halvex.lamp" extra="1">
              <characters><character id="sefa" avatarIndex="2"/></characters>
              <episodes>
                <episode id="7" name="The Last Lamp">
                  <chapters>
                    <chapter id="1" path="ch1" canvas="stage">
                      <assets><asset path="ch1" hash="aa"/><asset path="img/sea" hash="old"/><asset path="" hash="x"/></assets>
                    </chapter>
                    <chapter id="2"/>
                    <chapter id="3"><assets><asset path="img/sea" hash="new"/><asset path="ch3" hash="cc"/></assets></chapter>
                  </chapters>
                </episode>
              </episodes>
              <resolution width="1080" height="1920.5" available="1"/>
              <engine version="1"/>
            </manifest>
            """);

        Assert.Equal(("com.halvex.lamp", "1"), (manifest.Package, manifest.Engine?.Version));
        Assert.Equal(1920.5f, manifest.Resolution?.Height);
        Assert.Equal(2, Assert.Single(manifest.Characters!).AvatarIndex);
        Assert.Equal(["aa", "new", "cc"], manifest.GetAssets().Select(asset => asset.Hash));
        Assert.Equal("new", manifest.FindAsset("img/sea")?.Hash);
        Assert.Null(manifest.FindAsset("img/Sea"));
        Assert.Null(manifest.FindAsset(null));
        Assert.Empty(new ScenarioManifest().GetAssets());
    }

    [Fact]
    public void What_all_chapters_need_is_listed_once_and_belongs_to_each()
    {
        var manifest = ScenarioManifest.Read("""
            <manifest>
              <assets><asset path="stage.xml" hash="aa"/></assets>
              <episodes><episode><chapters>
                <chapter><assets><asset path="one.txt" hash="bb"/></assets></chapter>
                <chapter><assets><asset path="two.txt" hash="cc"/></assets></chapter>
              </chapters></episode></episodes>
            </manifest>
            """);

        Assert.Equal(["aabb", "aacc"], manifest.Episodes![0].Chapters!.Select(chapter => string.Concat(chapter.Assets!.Select(asset => asset.Hash))));
        Assert.Equal(["aa", "bb", "cc"], manifest.GetAssets().Select(asset => asset.Hash));
    }

    [Theory]
    [InlineData("<manifest>")]
    [InlineData("<package/>")]
    [InlineData("<manifest><episodes><episode id=\"one\"/></episodes></manifest>")]
    public void A_broken_manifest_is_refused_as_a_whole(string xml) =>
        Assert.Throws<InvalidDataException>(() => ScenarioManifest.Read(xml));
}
