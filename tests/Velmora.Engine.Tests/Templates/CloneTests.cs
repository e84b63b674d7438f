/*
 * Checks that a clone's references lead to its own parts, that those to objects outside stay, and
 * that events bound in the template are copied while listeners added by code are not. The
 * constructor makes one original from markup, and both tests change it before cloning it.
 */
using System.Numerics;
using Velmora.Engine.Templates;

namespace Velmora.Engine.Tests.Templates;

public sealed class CloneTests : EngineTest
{
    private readonly SceneObject outside;
    private readonly TemplatePart original;

    public CloneTests()
    {
        outside = new SceneObject("outside");
        original = Template.Parse("""
            <TemplatePart name="Root" m_hidden="7" friend="Inner" box="Inner" at="5 6" layer="3">
              <entries><item label="a" part="Inner" /></entries>
              <BindingTarget />
              <EventSource turned="OnValue" />
              <Object name="Holder" active="false"><TemplatePart name="Inner" /></Object>
            </TemplatePart>
            """, "Root").Instantiate().GetComponent<TemplatePart>()!;
    }

    [Fact]
    public void A_clone_points_into_itself_and_keeps_what_its_template_set()
    {
        TemplatePart guest = outside.AddComponent<TemplatePart>();
        original.Text = "changed since";
        // One friend lies inside the cloned tree and one outside: the first must become the clone,
        // the second must stay the same guest.
        original.Friends = [original, guest];

        // Cloning a clone shows that the copy keeps all that is needed to be copied again.
        TemplatePart clone = original.CloneObject(outside).CloneObject(outside);

        TemplatePart inner = clone.SceneObject.FindPath("Holder/Inner")!.GetComponent<TemplatePart>()!;
        Assert.Equal(("changed since", 7f, 3), (clone.Text, clone.Hidden, clone.SceneObject.Layer));
        Assert.Equal(new Vector3(5, 6, 0), clone.Transform.LocalPosition);
        Assert.Same(inner, clone.Friend);
        Assert.Same(inner.Transform, clone.Box);
        Assert.Equal([clone, guest], clone.Friends);
        Assert.Same(inner, clone.Entries.Single().Part);
        Assert.NotNull(clone.SeenWhileWaking);
        // Inner lies below the inactive Holder, so it has not woken.
        Assert.Null(inner.SeenWhileWaking);
    }

    [Fact]
    public void A_clone_hears_what_its_template_bound_but_not_what_code_added()
    {
        int heard = 0;
        original.SceneObject.GetComponent<EventSource>()!.Turned.Add(_ => heard++);
        original.Listener = () => heard++;

        TemplatePart clone = original.CloneObject();
        // BindingTarget writes the name of its object, so "Clone 3" proves that the clone's own
        // target was called and not the original's, which would write "Root 3".
        clone.SceneObject.Name = "Clone";
        clone.SceneObject.GetComponent<EventSource>()!.Turned.Raise(3);

        Assert.Equal(["Clone 3"], BindingTarget.TakeCalls());
        Assert.Equal(0, heard);
        Assert.Null(clone.Listener);
    }
}
